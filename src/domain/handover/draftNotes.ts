import type { RentalOrder } from '@/domain/order/record'
import { toText, type MaybeId } from '@/domain/values'

/** What a handover's draft holds beside its form. None of it is sent. */
export interface DraftNotes {
  /** The billing start was picked by hand, and does not follow the order. */
  isTimePicked: boolean
  /** What the total was before the app itself changed it; null while it has not. */
  earlierTotal: number | null
  /** The app has changed the total since the user last saw it. */
  isTotalUnseen: boolean
  /** The plate of the order's car, and that of the one it had before. */
  plate: string | null
  earlierPlate: string | null
}

export const blankDraftNotes = (): DraftNotes => ({
  isTimePicked: false,
  earlierTotal: null,
  isTotalUnseen: false,
  plate: null,
  earlierPlate: null,
})

/** For a total that moved without the user. Of several moves in a row, only what stood before the first was seen. */
export function noteNewTotal(notes: DraftNotes, before: number, after: number): void {
  if (after === before) return
  const seen = (notes.isTotalUnseen ? notes.earlierTotal : null) ?? before
  notes.isTotalUnseen = after !== seen
  notes.earlierTotal = notes.isTotalUnseen ? seen : null
}

/** For an order just read; `seenCar` is the one that the form had until then. */
export function noteCar(
  notes: DraftNotes,
  seenCar: MaybeId,
  order: Pick<RentalOrder, 'carId' | 'carNumber'>,
) {
  if (seenCar && toText(seenCar) !== toText(order.carId)) notes.earlierPlate ??= notes.plate
  notes.plate = order.carNumber ?? null
}

export const packDraft = <Form extends object>(form: Form, draftNotes: DraftNotes) => ({
  ...form,
  draftNotes,
})

/** Answers the form of a stored draft and moves the rest into `notes`. */
export function unpackDraft<Form extends object>(saved: Form, notes: DraftNotes): Form {
  const { draftNotes, ...form } = saved as Form & { draftNotes?: DraftNotes }
  Object.assign(notes, draftNotes)
  return form as unknown as Form
}
