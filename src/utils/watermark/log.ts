/** A photo's way from the chooser to the store, for the device's log. */
export const logStage = (stage: string, details: object = {}) =>
  console.info(`[vy-file-upload] ${stage}`, details)

export const logFailure = (stage: string, error: unknown) => console.error(`[vy-file-upload] ${stage}`, error)
