import { addProduct, editorReady, itemInput } from '../support/erp.ts'
import { pick } from '../support/formSteps.ts'
import { button } from '../support/screen.ts'
import type { Race } from './race.ts'

export const erpRaces: Race[] = [
  {
    name: 'purchase, while its product becomes dearer',
    account: 'clerk',
    route: '/pages/erp/purchase/edit',
    async fill(app) {
      await editorReady(app)
      await pick(app, '供应商', '東和')
      const line = await addProduct(app, 'ワイパーブレード', '+ 新增采购商品')
      await itemInput(line, '产品数量').fill('10')
    },
    meanwhile: (office) => office.patch('erpProducts', 3, { purchasePrice: 9900 }),
    send: (app) => button(app, /^创建/).click(),
    call: 'POST /erp/purchase-order/create',
    arrives: { items: [{ productPrice: 1200, count: 10 }] },
  },
]
