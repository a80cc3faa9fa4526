/*
 * Defines the family of day-to-day expense forms and its sample claims. The hooks spread in from
 * claimRules keep the filer's wallet in step with expenseTotalMoney when a form is created,
 * changed or decided.
 */
import { dayAt, earlierToday } from '../core/time.ts'
import { samplePhoto } from '../files/samples.ts'
import { claimRules } from './claimRules.ts'
import { defineFamily, filedBy, FormStatus } from './family.ts'

/**
 * The expense type counts from 1, so type 3 takes heads[2]. Inserting a head in the middle would
 * relabel the seeded claims.
 */
const heads = ['公务车费报销', '清洁物品类', '日常缴费类', '汽车维修类', '其他']

/** The filing, the head of expense, what was paid for and how much. */
const claims = () =>
  [
    [filedBy('clerk', dayAt(-16, '10:20'), FormStatus.settled), 3, '事務所の電気代', 18_640],
    [filedBy('driver', dayAt(-8, '13:05'), FormStatus.approved), 2, '洗車用品', 3480],
    [
      filedBy('driver3', dayAt(-6, '09:50'), FormStatus.rejected, '領収書の宛名がありません。'),
      5,
      '傘 5本',
      2750,
    ],
    [filedBy('driver2', dayAt(-4, '15:30'), FormStatus.approved), 4, 'ワイパー交換', 4400],
    [filedBy('clerk', dayAt(-2, '11:10')), 3, 'コピー用紙とトナー', 9130],
    [filedBy('driver', earlierToday(50)), 1, '回送後の電車代', 1340],
  ] as const

export const expenses = defineFamily({
  name: 'day-expense',
  formType: 3,
  ...claimRules('expense', 'expenseTotalMoney'),
  // Each claim gets a single detail line, with its amount as text there and as a number in the
  // total: "18640" beside 18640.
  seed: (tenant) =>
    claims().map(([filing, expenseType, content, amount], index) => ({
      ...filing,
      expenseDetails: [{ label: heads[expenseType - 1], expenseType, content, expenseMoney: String(amount) }],
      expenseTotalMoney: amount,
      expensePhoto: [samplePhoto(tenant, 'receipt', index)],
    })),
})
