import { formRoute, type FormKindKey } from '../../src/domain/form/kinds.ts'
import type { App } from '../support/app.ts'

/** One row of the journey that every reviewed kind of form goes through. */
export interface ReviewedForm {
  kind: FormKindKey
  /** Its name in the back office, which is also its path under `/form/`. */
  collection: string
  /** Of the page that files it. */
  query: Record<string, string>
  fill(app: App): Promise<void>
  /** The whole body that is then posted. */
  created: object
  /** Texts of its detail page. */
  shown: string[]
  edit(app: App): Promise<void>
  /** Fields of the body that the edit sends. */
  edited: object
  editButton?: string
  /** An edit leaves it rejected, and ends as a new record does. */
  keepsStatus?: boolean
}

/** The app reads a plus in a query as a plus. */
export const newFormRoute = ({ kind, query }: ReviewedForm) =>
  `${formRoute(kind)}?${new URLSearchParams(query).toString().replaceAll('+', '%20')}`
