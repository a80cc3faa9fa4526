import type { Api } from '../core/api.ts'
import { contains, equals, filterRows, type Filters } from '../core/filters.ts'
import { page } from '../core/reply.ts'
import * as families from '../forms/families.ts'
import { sharedFilters } from '../forms/serveFamily.ts'
import { filedForms, type FiledForm } from './filedForms.ts'

const isAccident = (form: FiledForm) => form.formType === families.accidents.formType
const hasEstimate = ({ jianJiShuPhoto: files }: FiledForm) => Array.isArray(files) && files.length > 0

const filters: Filters<FiledForm> = {
  ...sharedFilters,
  orderId: contains('orderId'),
  formType: (form, [type]) => type === '0' || form.formType === Number(type),
  storeIds: equals('storeId'),
  needJianJiShu: (form, [isNeeded]) => !isAccident(form) || String(Boolean(form.needJianJiShu)) === isNeeded,
  hasJianJiShuUpload: (form, [has]) => !isAccident(form) || hasEstimate(form) === (has === '1'),
}

export function crossFormRoutes(api: Api) {
  const anyFormRight = Object.values(families).flatMap(({ name }) =>
    ['query', 'list', 'create', 'add', 'reviewer'].map((verb) => `form:${name}:${verb}`),
  )

  // It lists every kind to whoever may see one: leaving out the others is the app's job.
  api.get('/form/base/page', ['form:base:query', ...anyFormRight], (call) => {
    // A list of statuses holds over the single one that the record centre's tab sends with it.
    const status = call.queryList('statuses').length > 0 ? undefined : call.query.status
    const forms = filterRows(filedForms(call.tenant), filters, { ...call, query: { ...call.query, status } })
    const rows = forms.map(({ id, formType, status, orderId, carNumber, nickName, createTime }) => {
      return { byId: id, formType, status, orderId, carNumber, nickName, createTime }
    })
    return page(rows, call.query)
  })
}
