import { featureFlags } from '@/config'
import { requestRecord, type ApiResponse, type RequestOptions } from '@/utils/request'

/** For the calls that screens outside messaging make: while it is switched off, they send nothing. */
export const unlessOff = async <Reply extends ApiResponse>(
  localAnswer: Omit<NoInfer<Reply>, 'code'>,
  call: () => Promise<Reply>,
): Promise<Reply> => (featureFlags.isFeatureEnabled('im') ? call() : ({ code: 200, ...localAnswer } as Reply))

/** Some replies are the record themselves, which their field `idKey` gives away; callers find it in `data`. */
export async function readRecord<Data>(
  options: RequestOptions,
  idKey: keyof Data & string,
): Promise<ApiResponse<Data | null>> {
  const reply = await requestRecord<Data>(options)
  return !reply.data && idKey in reply ? { ...reply, data: reply as Data } : reply
}
