import { featureFlags } from '@/config'
import type { ApiResponse } from '@/utils/request'

/** Screens outside messaging make some of these calls. While the `im` switch is off they get `localAnswer`. */
export const unlessOff = async <Reply extends ApiResponse>(
  localAnswer: Omit<NoInfer<Reply>, 'code'>,
  call: () => Promise<Reply>,
): Promise<Reply> => (featureFlags.isFeatureEnabled('im') ? call() : ({ code: 200, ...localAnswer } as Reply))
