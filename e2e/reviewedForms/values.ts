/*
 * Holds the order, operator and matchers that the form rows share, so that a query and the
 * expected body name the same order and car.
 */
import { expect } from '@playwright/test'
import { orderNumber } from '../../sandbox/orders/seed.ts'

export const order = { order_id: orderNumber(15), car_id: '3', car_number: '成田 300' }
export const ofOrder = { id: null, orderId: order.order_id, carId: '3', carNumber: '成田 300' }
export const operator = { nickName: '田中 健太', operUserId: 4 }
export const aTime = expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/)
export const photoIn = (folder: string) => [expect.stringContaining(`images/${folder}/`)]
