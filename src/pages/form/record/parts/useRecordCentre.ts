import { computed, reactive, ref } from 'vue'
import { allReviewerList, allSettlement } from '@/api/form/formBaseApi'
import { reviewBadges } from '@/components/vy-record-card/badge'
import { defineContext } from '@/composables/defineContext'
import { useRecordList } from '@/composables/form/useRecordList'
import {
  blankRecordFilter,
  estimateQuery,
  isNarrowed,
  type EstimateUpload,
  type RecordFilter,
} from '@/domain/form/baseList'
import { formTypeItem } from '@/domain/form/formTypeItems'
import { FORM_KINDS } from '@/domain/form/kinds'
import { FormStatus } from '@/domain/form/record'
import { toNumber } from '@/domain/values'
import { tr } from '@/locales'
import { onShow, usePage } from '@/platform/pages'
import { useUserStore } from '@/store'
import { canAccessFormType } from '@/utils/permission'
import { progressBadges } from './wording'

const views = {
  dynamic: { title: () => tr('动态数据'), api: allSettlement, mode: 'list' },
  my: { title: () => tr('填写记录'), api: allSettlement, mode: 'viewOrAdd' },
  check: { title: () => tr('审核中心'), api: allReviewerList, mode: 'reviewer' },
} as const

interface CentreFilter extends RecordFilter {
  /** The tags of whichever status group was touched last. */
  statuses: number[]
  jianJiShuUploadStatus: EstimateUpload | null
}

const blankTags = (): Record<'formStatus' | 'progressStatus', number[]> => ({
  formStatus: [],
  progressStatus: [],
})

export const [provideRecordCentre, useRecordCentre] = defineContext('record centre', () => {
  const { query } = usePage()
  const pageType = query.type === 'my' || query.type === 'check' ? query.type : 'dynamic'
  const { title, api, mode } = views[pageType]
  const lockedFormType = canAccessFormType(query.form_type, mode) ? toNumber(query.form_type) : 0
  const user = useUserStore()

  const blankFilter = (): CentreFilter => ({
    ...blankRecordFilter(),
    formType: lockedFormType,
    userIds: pageType === 'my' ? [user.userId] : [],
    statuses: [],
    jianJiShuUploadStatus: null,
  })
  const params = reactive(blankFilter())
  /** The highlighted tab; null is all. */
  const status = ref<number | null>(FormStatus.pending)
  const tags = reactive(blankTags())

  const records = useRecordList({
    api,
    mode,
    query: () => ({
      ...params,
      ...estimateQuery(params.jianJiShuUploadStatus),
      status: status.value,
      delProgress: tags.progressStatus.length > 0,
    }),
    immediate: false,
  })
  const { list, applied } = records
  onShow(() => list.refresh())

  const showsStatus = computed(() => params.formType !== FORM_KINDS.accMaintenance.type)

  return {
    ...records,
    pageType,
    lockedFormType,
    params,
    status,
    tags,
    showsStatus,
    title: computed(lockedFormType ? formTypeItem(lockedFormType).title : title),
    isFiltered: computed(() => isNarrowed(applied.value, blankFilter())),
    badges: computed(() => {
      if (!showsStatus.value) return {}
      return applied.value.delProgress ? progressBadges : reviewBadges
    }),
    reset() {
      Object.assign(params, blankFilter())
      Object.assign(tags, blankTags())
    },
  }
})
