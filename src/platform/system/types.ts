export interface SystemInfo {
  platform: 'android' | 'ios'
  osName: string
  osVersion: string
  language: string
  brand: string
  model: string
}

export interface SystemSide {
  getDevice(): Promise<Pick<SystemInfo, 'osVersion' | 'brand' | 'model'>>
  openUrl(url: string | Promise<string>): Promise<void>
  watchVisibility(listener: (visible: boolean) => void): void
  /** `handler` answers false when there was nothing to go back from. */
  watchBackButton(handler: () => boolean): void
  hideLaunchScreen(): Promise<void>
}
