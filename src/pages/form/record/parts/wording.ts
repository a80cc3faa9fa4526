import { reviewBadges, type BadgeTable, type RecordBadge } from '@/components/vy-record-card/badge'
import { FormStatus } from '@/domain/form/record'
import { tr } from '@/locales'

const { pending, processing, approved, reReview } = FormStatus

const registered: RecordBadge = { text: () => tr('已登记'), tone: 'primary' }

export const progressBadges: BadgeTable = {
  ...reviewBadges,
  [pending]: registered,
  [reReview]: registered,
  [processing]: { text: () => tr('处理中'), tone: 'warning' },
  [approved]: { text: () => tr('处理完成'), tone: 'success' },
}

export const reviewerBadges: BadgeTable = {
  ...reviewBadges,
  [processing]: { text: () => tr('审核中'), color: '#eab308' },
  [approved]: { text: () => tr('审核通过'), color: '#f97316' },
}
