/*
 * Describes the stages of an accident case as a table: what each is called, and which actions lead
 * on from it. An action is plain data, the fields to change, and is not carried out here. A case
 * settled with the customer is either archived at once or taken through the insurer's stages
 * first.
 */
import { tr } from '@/locales'

const BizStage = {
  awaitingEstimate: 1,
  settledWithCustomer: 2,
  toSubmitToInsurer: 3,
  withInsurer: 4,
  claimSettled: 5,
  archived: 6,
} as const

export interface StageAction {
  label: () => string
  /**
   * Both ways into the archive set `needCompanyClaim` to false; the steps in between leave it out.
   */
  change: { bizStage: number; needCompanyClaim?: boolean }
}

/**
 * Labels are functions, so the translation is looked up when a label is shown and not when the
 * module loads.
 */
const stages: Record<number, { label: () => string; actions?: StageAction[] }> = {
  [BizStage.awaitingEstimate]: { label: () => tr('待见积书') },
  [BizStage.settledWithCustomer]: {
    label: () => tr('对客结束'),
    actions: [
      {
        label: () => tr('不提交保险公司并归档'),
        change: { bizStage: BizStage.archived, needCompanyClaim: false },
      },
      {
        label: () => tr('提交我司保险公司'),
        change: { bizStage: BizStage.toSubmitToInsurer, needCompanyClaim: true },
      },
    ],
  },
  [BizStage.toSubmitToInsurer]: {
    label: () => tr('待提交我司保险公司'),
    actions: [{ label: () => tr('标记保险公司处理中'), change: { bizStage: BizStage.withInsurer } }],
  },
  [BizStage.withInsurer]: {
    label: () => tr('保险公司理赔处理中'),
    actions: [{ label: () => tr('标记理赔完成'), change: { bizStage: BizStage.claimSettled } }],
  },
  [BizStage.claimSettled]: {
    label: () => tr('理赔完成待归档'),
    actions: [{ label: () => tr('归档'), change: { bizStage: BizStage.archived, needCompanyClaim: false } }],
  },
  [BizStage.archived]: { label: () => tr('已归档') },
}

/**
 * `Number` lets '2' find stage 2; null becomes 0, which is no stage, and gives the dash.
 */
export const stageLabel = (stage: unknown) => stages[Number(stage)]?.label() ?? '-'

export const stageActions = (stage: unknown) => stages[Number(stage)]?.actions ?? []
