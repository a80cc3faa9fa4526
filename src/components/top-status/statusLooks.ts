import { FormStatus } from '@/domain/form/record'
import { tr } from '@/locales'
import type { Tone } from '../controls'

interface StatusLook {
  icon: string
  color: string
  tone: Tone
  title: () => string
  word: () => string
}

const pending = { icon: 'loop', color: '#fa8c16', tone: 'warning' } as const

const looks: Record<number, StatusLook> = {
  [FormStatus.pending]: { ...pending, title: () => tr('记录正在审核中'), word: () => tr('待审核') },
  [FormStatus.processing]: {
    icon: 'loop',
    color: '#1890ff',
    tone: 'primary',
    title: () => tr('审核中，请等待'),
    word: () => tr('处理中'),
  },
  [FormStatus.approved]: {
    icon: 'check',
    color: '#52c41a',
    tone: 'success',
    title: () => tr('审核已通过，你无需审核'),
    word: () => tr('审核通过'),
  },
  [FormStatus.rejected]: {
    icon: 'closeempty',
    color: '#ff4d4f',
    tone: 'danger',
    title: () => tr('审核不通过'),
    word: () => tr('审核拒绝'),
  },
  [FormStatus.reReview]: { ...pending, title: () => tr('待重新审核，请等待'), word: () => tr('重新审核中') },
  [FormStatus.settled]: {
    icon: 'wallet-filled',
    color: '#722ed1',
    tone: 'primary',
    title: () => tr('已结算'),
    word: () => tr('已结算'),
  },
  [FormStatus.reversed]: {
    icon: 'reload',
    color: '#8c8c8c',
    tone: 'neutral',
    title: () => tr('红冲'),
    word: () => tr('红冲'),
  },
}

const unknown: StatusLook = {
  icon: 'compose',
  color: '#64748b',
  tone: 'neutral',
  title: () => tr('未知状态'),
  word: () => tr('未知'),
}

export const statusLook = (status: number | null | undefined) =>
  status == null ? unknown : (looks[status] ?? unknown)
