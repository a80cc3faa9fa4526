/*
 * Checks a driver's application and turns it into the body to send, reading the age the same way
 * in both.
 */
import { required, type Check } from '@/domain/checks'
import { t } from '@/locales'

export interface DriverForm {
  name: string
  age: string
  phone: string
  email: string
}

export interface DriverApplication {
  name?: string
  phone?: string
  createTime?: string
  status?: unknown
  rejectReason?: string
}

/** Texts, and compared as such: the number 0 is no status. */
export const ApplicationStatus = { pending: '0', approved: '1', rejected: '2' } as const

const ageOf = (form: DriverForm) => Number.parseInt(form.age, 10)

export const driverChecks: Check<DriverForm>[] = [
  required('name', () => t('driver.nameRequired')),
  required('age', () => t('driver.ageRequired')),
  {
    // Negated as a whole so that NaN, from a text like "abc", fails too.
    fails: (form) => !(ageOf(form) >= 18 && ageOf(form) <= 70),
    text: () => t('driver.ageRange'),
    anchor: 'age',
  },
  required('phone', () => t('driver.phoneRequired')),
]

/**
 * Meant for a checked form: "25.9" becomes 25, an empty email null.
 */
export const toApplicationBody = (form: DriverForm) => ({
  ...form,
  age: ageOf(form),
  email: form.email || null,
})
