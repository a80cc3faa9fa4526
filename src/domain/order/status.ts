import { tr } from '@/locales'

export interface StatusLook {
  text: string
  /** For the words, which must stay readable in sunlight. */
  tone: 'warning' | 'success' | 'danger' | 'neutral'
  /** For a dot beside them. */
  color: string
}

const GREY = { tone: 'neutral', color: '#94a3b8' } as const

const looks: (() => StatusLook)[] = [
  () => ({ text: tr('未确认'), tone: 'warning', color: '#f59e0b' }),
  () => ({ text: tr('待取车'), tone: 'success', color: '#10b981' }),
  () => ({ text: tr('待还车'), tone: 'danger', color: '#ef4444' }),
  () => ({ text: tr('已完成'), ...GREY }),
  () => ({ text: tr('已取消'), ...GREY }),
]

/** An unknown status has no text. */
export const getOrderStatus = (status?: number): StatusLook =>
  looks[status ?? -1]?.() ?? { text: '', ...GREY }
