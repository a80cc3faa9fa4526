/*
 * Serves the read-only lists behind the app's pickers, plus one PDF configuration looked up by
 * contract type. Each entry of the lookups table pairs a path with a function of the call, and
 * firmRoutes turns every pair into a GET route. Some entries read the tenant's collections, while
 * the brand, model, company and type lists come from constants shared by all tenants.
 */
import { SIGNED_IN, type Api, type Call } from '../core/api.ts'
import { equals, filterRows } from '../core/filters.ts'
import { ok } from '../core/reply.ts'
import { carCompanies, carModels, cars, etcCards } from './cars.ts'
import { contracts } from './contracts.ts'
import { billingItems, equipment } from './equipment.ts'
import { garages, stores } from './places.ts'

/**
 * The Set drops repeated names and keeps the first of each in order, and the id is the place in
 * that order: A, B, A gives A id 1 and B id 2. Reordering the source therefore changes the ids.
 */
const dictionary = (field: string, names: string[]) =>
  [...new Set(names)].map((name, index) => ({ id: index + 1, [field]: name }))

const modelValues = (field: 'carBrand' | 'carModelGroup') => carModels.map((model) => model[field])

const carTypes = carModels.map((model, index) => ({
  id: index + 1,
  typeName: model.carName,
  belongModelName: model.carModelGroup,
  belongBrandName: model.carBrand,
}))

/** The lists that pickers are filled from; every member of staff may read them. */
const lookups: Record<string, (call: Call) => unknown[]> = {
  '/app/store/list': ({ tenant }) => stores(tenant).rows,
  '/app/garage/list': ({ tenant }) => garages(tenant).rows,
  '/app/equipment/list': ({ tenant }) => equipment(tenant).rows,
  '/device/billingItem/enabledList': ({ tenant }) => billingItems(tenant).rows,
  '/car/brand/tree': () => dictionary('brandName', modelValues('carBrand')),
  '/car/model/tree': () => dictionary('modelName', modelValues('carModelGroup')),
  '/car/company/tree': () => dictionary('companyName', carCompanies),
  '/car/type/tree': (call) =>
    filterRows(
      carTypes,
      { belongModelName: equals('belongModelName'), belongBrandName: equals('belongBrandName') },
      call,
    ),
  '/car/manager/tree': ({ tenant }) =>
    cars(tenant).rows.map(({ id, carNumber, companyName }) => ({ id, carNumber, companyName })),
  '/admin/etc-manager/tree': (call) =>
    filterRows(etcCards(call.tenant).rows, { garageId: equals('garageId') }, call).map(
      ({ id, etcNumber }) => ({
        etcId: id,
        etcNumber,
      }),
    ),
}

export function firmRoutes(api: Api) {
  // The row function runs inside the handler, so each request sees the collections as they are
  // then.
  for (const [path, rows] of Object.entries(lookups)) api.get(path, SIGNED_IN, (call) => ok(rows(call)))

  // The type arrives as text in the path, hence Number; a type without a contract answers null.
  api.get('/form/pdf-config/by-type/:type', SIGNED_IN, ({ tenant, params }) =>
    ok(contracts(tenant).rows.find(({ type }) => type === Number(params.type)) ?? null),
  )
}
