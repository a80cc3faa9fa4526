/** In yen: what may be settled, and what is still under review. */
type Amounts = [settable: number, inReview: number]

const NONE: Amounts = [0, 0]

const wallet = ({ cash = NONE, commission = NONE, reimbursement = NONE, expense = NONE }) => ({
  settableCashMoney: cash[0],
  cashMoney: cash[1],
  settableCommissionMoney: commission[0],
  commissionMoney: commission[1],
  settableReimbursementMoney: reimbursement[0],
  reimbursementMoney: reimbursement[1],
  settableExpenseMoney: expense[0],
  expenseMoney: expense[1],
})

export type Wallet = ReturnType<typeof wallet>

/** By kind of money: the field of what may be settled, and that of what is under review. */
export const purses = {
  cash: { settable: 'settableCashMoney', inReview: 'cashMoney' },
  commission: { settable: 'settableCommissionMoney', inReview: 'commissionMoney' },
  reimbursement: { settable: 'settableReimbursementMoney', inReview: 'reimbursementMoney' },
  expense: { settable: 'settableExpenseMoney', inReview: 'expenseMoney' },
} as const

export type Purse = keyof typeof purses

export const emptyWallet = wallet({})

/** By account. Drivers collect the cash and earn the commissions; the office mostly lays out small sums. */
export const demoWallets: Record<string, Wallet> = {
  admin: wallet({ reimbursement: [3_960, 1_320], expense: [18_700, 6_600] }),
  manager: wallet({ cash: [22_000, 8_800], reimbursement: [2_460, 0], expense: [9_350, 4_180] }),
  reviewer: wallet({ reimbursement: [1_180, 0], expense: [0, 2_750] }),
  driver: wallet({
    cash: [48_600, 13_200],
    commission: [7_500, 2_000],
    reimbursement: [5_280, 1_860],
    expense: [2_140, 980],
  }),
  driver2: wallet({ cash: [31_900, 19_800], commission: [4_500, 1_500], reimbursement: [3_420, 0] }),
  driver3: wallet({ cash: [12_100, 0], commission: [3_000, 1_000], expense: [1_650, 770] }),
}
