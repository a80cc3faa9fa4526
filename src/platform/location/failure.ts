type LocationFailure = 'denied' | 'unavailable' | 'timeout' | 'unsupported'

/** The browser's codes, then the phone's. */
const failures = new Map<unknown, LocationFailure>([
  [1, 'denied'],
  [2, 'unavailable'],
  [3, 'timeout'],
  ['OS-PLUG-GLOC-0003', 'denied'],
  ['OS-PLUG-GLOC-0002', 'unavailable'],
  ['OS-PLUG-GLOC-0010', 'timeout'],
])

/** Why `getLocation` rejected; "unsupported" covers a location service that is missing or switched off. */
export const locationFailureOf = (error: unknown): LocationFailure =>
  failures.get(error instanceof Object && 'code' in error && error.code) ?? 'unsupported'
