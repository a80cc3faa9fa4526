/*
 * Registers the routes of every form family, and the follow-up notes that are kept on forms.
 */
import type { Api } from '../core/api.ts'
import { defineCollection } from '../core/collection.ts'
import { equals } from '../core/filters.ts'
import { refuse } from '../core/reply.ts'
import { serveResource } from '../core/resource.ts'
import * as families from './families.ts'
import { serveFamily } from './serveFamily.ts'

interface Note {
  id: number
  formType: number
  byId: number | string
  commit: string
}

const notes = defineCollection<Note>('notes')

export function formRoutes(api: Api) {
  // Walks the exports of families.ts, so a family passed on there is served without a change here,
  // and that module must export nothing else.
  for (const family of Object.values(families)) serveFamily(api, family)

  serveResource(api, {
    path: '/form/follow-updates',
    collection: notes,
    permission: 'form:follow-updates',
    filters: { form_type: equals('formType'), byId: equals('byId') },
    // A missing, null or blank text is refused.
    beforeSave: ({ body }) => (String(body.commit ?? '').trim() ? undefined : refuse('动态内容不能为空')),
  })
}
