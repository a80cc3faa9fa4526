import { tr } from '@/locales'

export interface ContactChannel {
  label: string
  color: string
}

const messengers = new Map<unknown, ContactChannel>([
  [1, { label: 'WeChat', color: '#00afff' }],
  [2, { label: 'WhatsApp', color: '#ccb1ea' }],
  [3, { label: 'Line', color: '#1ab394' }],
  [4, { label: 'Phone', color: '#cf9236' }],
  [5, { label: 'kaoTalk', color: '#8c939d' }],
])

const OWN_APP = 6

/** The outside channel that the customer is reached on, if any. */
export const getContact = (kakaoTalk: unknown) => messengers.get(Number(kakaoTalk))

/** As the order detail names it: our own app counts too, a code sent as text does not. */
export function getContactOrOwnApp(kakaoTalk: unknown): ContactChannel {
  if (kakaoTalk === OWN_APP) return { label: tr('自用APP'), color: '#4F6EF7' }
  return messengers.get(kakaoTalk) ?? { label: '-', color: '#333' }
}

/** Booking channels deliver contact details with scraps of markup in them. */
export const stripMarkup = (text: string) =>
  text
    .replace(/<[^>]*>/g, '')
    .replace(/\|*\n/, '')
    .replace(/&nbsp;/gi, '')

export const toInternationalNumber = (number: string) => (number.startsWith('+') ? number : `+${number}`)
