import { featureFlags } from '@/config'
import { requestRecord, type ApiResponse, type RequestOptions } from '@/utils/request'

/** Screens outside messaging make some of these calls. While the `im` switch is off they get `localAnswer`. */
export const unlessOff = async <Reply extends ApiResponse>(
  localAnswer: Omit<NoInfer<Reply>, 'code'>,
  call: () => Promise<Reply>,
): Promise<Reply> => (featureFlags.isFeatureEnabled('im') ? call() : ({ code: 200, ...localAnswer } as Reply))

/** Gives the record in `data`, also when the server sends it bare. A bare one is known by its field `idKey`. */
export async function readRecord<Data>(
  options: RequestOptions,
  idKey: keyof Data & string,
): Promise<ApiResponse<Data | null>> {
  const reply = await requestRecord<Data>({ ...options, bareKeys: [idKey] })
  return !reply.data && idKey in reply ? { ...reply, data: reply as Data } : reply
}
