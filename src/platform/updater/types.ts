import type { TransferProgress } from '../transfer'

export interface Updater {
  /** Hands a downloaded package to the system, which asks the user and then replaces the running app. */
  installPackage(path: string): Promise<void>
  /** Fetches a zipped web bundle; resolves with its id. */
  downloadBundle(url: string, onProgress: (progress: TransferProgress) => void): Promise<string>
  /** Makes it the bundle of the next start. */
  installBundle(id: string): Promise<void>
  restart(): Promise<void>
  /** A bundle that does not call this soon after its start is replaced by the package's own. */
  confirmRunningBundle(): Promise<void>
}
