import { isPicture } from '@/domain/files/content'
import { tr } from '@/locales'
import { beginsAs } from '@/platform/files'

/** Why a chosen file cannot be used; empty when it can. A chooser goes by the name alone. */
export const findDamage = async (path: string, isWhole: (start: string) => boolean = isPicture) =>
  (await beginsAs(path, isWhole)) ? '' : tr('文件为空或已损坏')
