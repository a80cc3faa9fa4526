import { adaptFormPath } from './formFamilies'
import { olderPaths } from './olderPaths'
import { applyFirstRule, type Adaptation } from './rules'

/** Maps an older path to its current endpoint, or answers a retired one. Any other path passes unchanged. */
export const legacyPathRewrite = (path: string, method: string): Adaptation =>
  applyFirstRule(olderPaths, path, method) ?? adaptFormPath(path, method) ?? { path }
