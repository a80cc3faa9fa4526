/*
 * Seeds the rentable extras with their prices, and the names of the items that can be billed
 * besides.
 */
import { defineCollection } from '../core/collection.ts'

export interface Equipment {
  id: number
  equipmentName: string
  money: number
  /** 0 per day, 1 per use. */
  valuationType: number
  /** 0 counts calendar days, 1 rental days. */
  chargeMode: number
  /**
   * Where set in the seeds, it equals whole days at `money`: 3300 is six at 550, 6160 is seven at
   * 880.
   */
  upperMoney: number
  upperNum: number
  equipmentType: number
}

/**
 * Defaults are spread first in each row, so the fields written after them win.
 */
const perUse = { valuationType: 1, chargeMode: 0, upperMoney: 0, upperNum: 1, equipmentType: 1 }
const perDay = { ...perUse, valuationType: 0 }

export const equipment = defineCollection<Equipment>('equipment', () => [
  { ...perDay, equipmentName: 'チャイルドシート', money: 550, upperMoney: 3300, upperNum: 3 },
  { ...perUse, equipmentName: 'ジュニアシート', money: 1100, upperNum: 3 },
  { ...perUse, equipmentName: 'ETCカード', money: 330 },
  { ...perDay, equipmentName: 'スタッドレスタイヤ', money: 2200, chargeMode: 1 },
  { ...perDay, equipmentName: 'Wi-Fiルーター', money: 880, chargeMode: 1, upperMoney: 6160 },
  { ...perUse, equipmentName: 'スマホホルダー', money: 0 },
])

export const billingItems = defineCollection<{ id: number; itemName: string }>('billingItems', () =>
  ['延長料金', 'ETC利用料', '燃料代', '修理費', '休業補償（NOC）', '駐車違反金'].map((itemName) => ({
    itemName,
  })),
)
