import { expect } from '@playwright/test'
import type { App } from '../support/app.ts'
import { countWasherFluid, editorReady, fillPurchase, itemCard, itemInput, pickRow } from '../support/erp.ts'
import { input, picker } from '../support/formSteps.ts'
import type { TestOffice } from '../support/office.ts'
import { answerDialog, button } from '../support/screen.ts'
import { MOVED, type Race } from './race.ts'

const counted = (productId: number, actualCount: number) => ({
  ...{ productId, warehouseId: 1, productPrice: 150, stockCount: 40, actualCount },
  ...{ id: 1000 + productId, count: actualCount - 40, remark: '' },
})

const create = (app: App) => button(app, /^创建/).click()
const save = (app: App) => button(app, '保存修改').click()
const approves = (name: string, id: number) => (office: TestOffice) =>
  office.call('manager', `PUT /erp/${name}/update-status?id=${id}&status=20`)

async function confirmAudit(app: App) {
  await button(app, /审核/).click()
  await answerDialog(app, '确定')
}

async function choosePurchase(app: App) {
  await editorReady(app)
  await button(app, '采购入库单').click()
  await pickRow(app, '北総')
}

export const erpRaces: Race[] = [
  {
    name: 'purchase, while its product becomes dearer',
    account: 'clerk',
    route: '/pages/erp/purchase/edit',
    fill: fillPurchase,
    meanwhile: (office) => office.patch('erpProducts', 3, { purchasePrice: 9900 }),
    send: create,
    call: 'POST /erp/purchase-order/create',
    arrives: { items: [{ productPrice: 1200, count: 10 }] },
  },
  {
    name: 'stock count, while the stock moves',
    account: 'clerk',
    route: '/pages/erp/stock/bill-edit?billType=check',
    fill: countWasherFluid,
    meanwhile: approves('stock-out', 1),
    send: create,
    call: 'POST /erp/stock-check/create',
    arrives: { items: [{ stockCount: 40, actualCount: 40, count: 0 }] },
  },
  {
    name: 'stock count, while parts are issued before they are counted',
    account: 'clerk',
    route: '/pages/erp/stock/bill-edit?billType=check',
    fill: countWasherFluid,
    meanwhile: approves('stock-out', 1),
    async send(app) {
      await itemInput(itemCard(app, 'ウォッシャー液'), '实际数量').fill('35')
      await expect(itemCard(app, 'ウォッシャー液')).toContainText('库存 35.00')
      await create(app)
    },
    call: 'POST /erp/stock-check/create',
    arrives: { items: [{ stockCount: 35, actualCount: 35, count: 0 }] },
  },
  {
    name: 'stock count, while parts are issued between two counts',
    account: 'clerk',
    route: '/pages/erp/stock/bill-edit?billType=check',
    async fill(app) {
      await countWasherFluid(app)
      await itemInput(itemCard(app, 'ウォッシャー液'), '实际数量').fill('40')
    },
    meanwhile: approves('stock-out', 1),
    async send(app) {
      await itemInput(itemCard(app, 'ウォッシャー液'), '实际数量').fill('35')
      await button(app, '按现有库存盘点').click()
      await create(app)
    },
    call: 'POST /erp/stock-check/create',
    arrives: { items: [{ stockCount: 35, actualCount: 35, count: 0 }] },
  },
  {
    name: 'stored stock count, while a colleague counts another shelf of it',
    account: 'clerk',
    route: '/pages/erp/stock/bill-edit?billType=check&id=1',
    before: (office) => office.patch('erp-stock-check', 1, { items: [counted(7, 40), counted(3, 40)] }),
    fill: (app) => itemInput(itemCard(app, 'ワイパーブレード'), '实际数量').fill('38'),
    meanwhile: (office) => office.patch('erp-stock-check', 1, { items: [counted(7, 39), counted(3, 40)] }),
    send: save,
    call: 'PUT /erp/stock-check/update',
    arrives: { id: 1, items: [counted(7, 39), counted(3, 38)] },
  },
  {
    name: 'receipt of goods, while its order goes to another supplier',
    account: 'clerk',
    route: '/pages/erp/purchase/in-edit',
    async fill(app) {
      await editorReady(app)
      await picker(app, '采购订单').click()
      await pickRow(app, '0002')
    },
    meanwhile: (office) => office.patch('erp-purchase-order', 2, { supplierId: 1 }),
    send: create,
    call: 'POST /erp/purchase-in/create',
    says: MOVED,
    shows: '東和',
  },
  {
    name: 'delivery, while another takes the rest of its order',
    account: 'clerk',
    route: '/pages/erp/sale/out-edit',
    async fill(app) {
      await editorReady(app)
      await picker(app, '销售订单').click()
      await pickRow(app, '成田観光バス')
    },
    meanwhile: approves('sale-out', 1),
    send: create,
    call: 'POST /erp/sale-out/create',
    says: MOVED,
    shows: '可出库 0.00',
  },
  {
    name: 'payment, while another settles its purchase',
    account: 'clerk',
    route: '/pages/erp/finance/payment/edit',
    fill: choosePurchase,
    meanwhile: approves('finance-payment', 1),
    send: create,
    call: 'POST /erp/finance-payment/create',
    says: MOVED,
    shows: '历史已付¥50000.00',
  },
  {
    name: 'payment, while its purchase goes to another supplier',
    account: 'clerk',
    route: '/pages/erp/finance/payment/edit',
    fill: choosePurchase,
    meanwhile: (office) => office.patch('erp-purchase-in', 2, { supplierId: 1 }),
    send: create,
    call: 'POST /erp/finance-payment/create',
    says: '第 1 行业务单据已改属其他供应商',
  },
  {
    name: 'stored receipt of goods, while its order goes to another supplier',
    account: 'clerk',
    route: '/pages/erp/purchase/in-edit?id=1',
    fill: (app) => input(app, '单据备注').fill('検品済み'),
    meanwhile: (office) => office.patch('erp-purchase-order', 2, { supplierId: 1 }),
    send: save,
    call: 'PUT /erp/purchase-in/update',
    says: MOVED,
    shows: '東和',
  },
  {
    name: "bill's edit, while somebody else changes its customer",
    account: 'clerk',
    route: '/pages/erp/stock/bill-edit?billType=out&id=1',
    fill: (app) => input(app, '单据备注').fill('期限切れ'),
    meanwhile: (office) => office.patch('erp-stock-out', 1, { customerId: 2 }),
    send: save,
    call: 'PUT /erp/stock-out/update',
    arrives: { remark: '期限切れ', customerId: 2 },
  },
  {
    name: "bill's edit, while its attachment is signed anew",
    account: 'clerk',
    route: '/pages/erp/stock/bill-edit?billType=out&id=1',
    before: (office) => office.patch('erp-stock-out', 1, { fileUrl: 'https://files.test/a.pdf?sign=1' }),
    fill: (app) => input(app, '单据备注').fill('期限切れ'),
    meanwhile: (office) => office.patch('erp-stock-out', 1, { fileUrl: 'https://files.test/a.pdf?sign=2' }),
    send: save,
    call: 'PUT /erp/stock-out/update',
    arrives: { remark: '期限切れ' },
  },
  {
    name: "bill's edit, while it is audited",
    account: 'clerk',
    route: '/pages/erp/purchase/edit?id=1',
    fill: (app) => itemInput(itemCard(app, 'バッテリー'), '产品数量').fill('9'),
    meanwhile: approves('purchase-order', 1),
    send: save,
    call: 'PUT /erp/purchase-order/update',
    says: MOVED,
  },
  {
    name: "product's edit, while its price changes",
    account: 'clerk',
    route: '/pages/erp/product/edit?id=3',
    fill: (app) => input(app, '产品规格').fill('600 mm'),
    meanwhile: (office) => office.patch('erpProducts', 3, { purchasePrice: 9900 }),
    send: save,
    call: 'PUT /erp/product/update',
    arrives: { standard: '600 mm', purchasePrice: 9900 },
  },
  {
    name: 'audit, while the bill becomes dearer',
    account: 'manager',
    route: '/pages/erp/purchase/detail?id=1',
    meanwhile: (office) => office.patch('erp-purchase-order', 1, { discountPercent: 50 }),
    send: confirmAudit,
    call: 'PUT /erp/purchase-order/update-status',
    says: MOVED,
    shows: '¥30560.00',
  },
  {
    name: 'audit, while only the stock of its product moves',
    account: 'manager',
    route: '/pages/erp/stock/bill-detail?billType=in&id=1',
    meanwhile: (office) => office.patch('erpStockRecords', 1, { productId: 8, warehouseId: 2 }),
    send: confirmAudit,
    call: 'PUT /erp/stock-in/update-status',
    arrives: {},
    says: '已审核',
  },
  {
    name: 'reversal, while somebody else has made it',
    account: 'manager',
    route: '/pages/erp/finance/payment/detail?id=2',
    meanwhile: (office) => office.call('manager', 'PUT /erp/finance-payment/update-status?id=2&status=10'),
    send: confirmAudit,
    call: 'PUT /erp/finance-payment/update-status',
    says: MOVED,
    shows: '未审核',
  },
]
