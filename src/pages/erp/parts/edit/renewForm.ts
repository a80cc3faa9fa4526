import { tr } from '@/locales'
import { attempt } from '@/utils/attempt'

/**
 * For an editor's `refresh`: reads again what the form rests on and lets `enter` take it over. The user has to look
 * when that changes what would be sent.
 */
export async function renewForm<Source extends object>(
  read: Promise<Source | null>,
  enter: (source: Source) => unknown,
  bodyOf: () => unknown,
) {
  const { value: source } = await attempt(read)
  if (!source) return tr('无法确认记录的状态，未提交，请稍后重试')
  const seen = JSON.stringify(bodyOf())
  enter(source)
  return JSON.stringify(bodyOf()) === seen ? undefined : tr('记录已有变化，未提交。请核对最新内容后再操作')
}
