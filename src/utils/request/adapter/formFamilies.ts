/*
 * Rewrites older paths of a form kind to the kind's current endpoints. The family is found first;
 * what follows its path then goes either to the lookup by order or through the family's rules. An
 * unknown family or an unmatched rest gives undefined, and legacyPathRewrite then passes the path
 * unchanged.
 */
import { FORM_KINDS, formKinds } from '@/domain/form/kinds'
import { percentDecode } from '@/platform/percentEncoding'
import { answered, applyFirstRule, moved, segmentAsId, type Adaptation, type Rule } from './rules'

/** The rules for what follows a family's path. */
const familyRules = (base: string): Rule[] => [
  { from: '/list', to: moved(`${base}/page`, { page: true }) },
  { from: '/tree', to: moved(`${base}/page`, { page: true }) },
  { from: '/addInvoice', to: moved(`${base}/addInvoice`) },
  { from: '/reviewer', to: moved(`${base}/reviewer`) },
  { from: '/downPDF', to: answered(null) },
  { from: '', method: 'post', to: moved(`${base}/create`) },
  { from: '', method: 'put', to: moved(`${base}/update`) },
  { from: '/*', method: 'get', to: segmentAsId(`${base}/get`) },
  { from: '/*', method: 'delete', to: segmentAsId(`${base}/delete`) },
]

/** Only pick-ups have an endpoint for this; the others are found through their page. */
function byOrder(base: string, [orderNo = '', type]: string[]): Adaptation {
  // The number goes back into a path, so it stays percent-encoded; a type after it is dropped.
  if (base === FORM_KINDS.getCar.serverPath) return { path: `${base}/by/${orderNo}` }
  const params = { orderId: percentDecode(orderNo), ...(type && { type: percentDecode(type) }) }
  return { path: `${base}/page`, params, shape: { firstRow: true } }
}

export function adaptFormPath(path: string, method: string): Adaptation | undefined {
  // The added slashes make whole segments match: /form/returnInvoice does not fall under
  // /form/return.
  const family = formKinds.find(({ apiPath }) => apiPath && `${path}/`.startsWith(`${apiPath}/`))
  if (!family?.apiPath || !family.serverPath) return undefined
  const rest = path.slice(family.apiPath.length)
  // "/by/A1/2" splits into "", "by", "A1" and "2"; the slice leaves the number and the type.
  if (rest.startsWith('/by/')) return byOrder(family.serverPath, rest.split('/').slice(2))
  return applyFirstRule(familyRules(family.serverPath), rest, method)
}
