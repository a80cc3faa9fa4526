/*
 * Builds the table of form submissions, one row per form: which page to open, how to fill it,
 * which request it sends and which words follow. Rows come from three lists, two written out here
 * and one derived from the reviewed forms' descriptions. A final map puts shared defaults under
 * them, so a row states only what differs from a driver who taps 提交 and reads 已提交.
 */
import { formRoute } from '../../src/domain/form/kinds.ts'
import { claimForms } from '../reviewedForms/claims.ts'
import { incidentForms } from '../reviewedForms/incidents.ts'
import { newFormRoute } from '../reviewedForms/reviewedForm.ts'
import { addPhotos, answer, field, input } from '../support/formSteps.ts'
import { fillPickUp, fillReturn } from '../support/handoverSteps.ts'
import { button } from '../support/screen.ts'
import type { Write } from './write.ts'

/**
 * Rows may leave out `account`, `sendButton` and `done`, because the final map supplies them.
 */
type Form = Pick<Write, 'name' | 'route' | 'call' | 'fill'> & Partial<Write>

const handovers: Form[] = [
  {
    name: 'pick-up',
    route: `${formRoute('getCar')}?order_id=MV260841001`,
    call: 'POST /form/order-pick-up/create',
    fill: fillPickUp,
  },
  {
    name: 'return',
    route: `${formRoute('returnCar')}?order_id=MV260841003`,
    call: 'POST /form/order-return/create',
    fill: fillReturn,
  },
  {
    name: 'change',
    route: `${formRoute('change')}?change_id=3`,
    call: 'PUT /form/order-change/update',
    fill: (app) => answer(app, '换车类型', '事故换车'),
    // This form is sent by 修改, so the row replaces the shared 提交 button.
    sendButton: (app) => button(app, '修改'),
  },
]

const carCare: Form[] = [
  {
    name: 'parking',
    route: `${formRoute('parking')}?car_id=12&car_number=A`,
    call: 'POST /form/parking/create',
    async fill(app) {
      // Each item is answered by a 符合 button, so the button is looked up within that item's field.
      for (const item of ['外清扫', '内清扫', '是否满油']) await button(field(app, item), '符合').click()
      for (const label of ['清洗拍照', '停车场收费牌']) await addPhotos(app, label)
    },
  },
  {
    name: 'inspection',
    account: 'admin',
    route: `${formRoute('inspection')}?car_id=3&car_number=A`,
    call: 'POST /form/inspection/create',
    async fill(app) {
      await answer(app, '需要后续人工处理', 'NO')
      await answer(app, '是否暂停接单', 'NO')
    },
  },
  {
    name: 'condition',
    account: 'admin',
    route: `${formRoute('condition')}?car_id=1`,
    call: 'PUT /car/condition/update',
    async fill(app) {
      // The tap on 修改 has to come before the remark is filled in; sending is left to the shared 提交
      // button.
      await button(app, '修改').click()
      await input(app, '备注').fill('冬タイヤ')
    },
  },
]

const reviewed = [...claimForms, ...incidentForms].map((form): Form => ({
  name: form.kind,
  route: newFormRoute(form),
  call: `POST /form/${form.collection}*`,
  fill: form.fill,
}))

/** An upload tells whether a try without an answer was stored. Of these the user has to find out. */
const withoutUpload = ['accident', 'inspection', 'settlement', 'voucher']

/** Every kind of form but the used-car sheet, which sends nothing. */
export const formWrites = [...handovers, ...carCare, ...reviewed].map((form): Write => ({
  account: 'driver',
  // Defaults stand first and `...form` last, so `inspection` keeps its `admin`. For a name outside
  // `withoutUpload` the spread of `false` adds nothing, and `failed` stays absent.
  sendButton: (app) => button(app, '提交'),
  done: '已提交',
  ...(withoutUpload.includes(form.name) && { failed: '未收到答复，可能已创建，请先查看列表' }),
  ...form,
}))
