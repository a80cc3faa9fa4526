import type { Tenant } from '../core/collection.ts'

export interface Frame extends Record<string, unknown> {
  type: string
}

/** One open socket. */
export interface Device {
  tenant: Tenant
  userId: number
  send(frame: Frame): void
  /** For frames that no sound server would send. */
  sendRaw(data: string | Uint8Array): void
  drop(): void
}

export const devices = new Set<Device>()

export const devicesOf = (tenant: Tenant, userId: number) =>
  [...devices].filter((device) => device.tenant === tenant && device.userId === userId)

/** To every device of the user but `except`. */
export function push(tenant: Tenant, userId: number, frame: Frame, except?: Device) {
  for (const device of devicesOf(tenant, userId)) if (device !== except) device.send(frame)
}
