import { createRequire } from 'node:module'
import type { Page } from '@playwright/test'

const BRIDGE_SCRIPT = createRequire(import.meta.url).resolve(
  '@capacitor/android/capacitor/src/main/assets/native-bridge.js',
)

/** A plug-in's native methods. What one returns resolves its call; a `Rejection` rejects it. */
export type Methods = Record<string, (options: never) => unknown>

export class Rejection extends Error {
  constructor(
    message: string,
    readonly code?: string,
    readonly data?: object,
  ) {
    super(message)
  }
}

interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: Record<string, unknown>
}

interface WebView {
  androidBridge: { postMessage(text: string): void; onmessage?(event: { data: string }): void }
  postToNative(text: string): Promise<void>
}

/** What the Android shell puts into its web view ahead of the bridge's script. */
function prepareWebView(plugins: [name: string, methods: string[]][]) {
  const PluginHeaders = plugins.map(([name, methods]) => ({
    name,
    methods: [
      ...methods.map((method) => ({ name: method, rtype: 'promise' })),
      { name: 'addListener' },
      { name: 'removeListener' },
    ],
  }))
  Object.assign(window, {
    Capacitor: { DEBUG: false, isLoggingEnabled: false, Plugins: {}, PluginHeaders },
    WEBVIEW_SERVER_URL: location.origin,
    androidBridge: { postMessage: (text: string) => void (window as unknown as WebView).postToNative(text) },
  })
}

/** The native end of Capacitor's own bridge script. Its plug-ins live here, so they outlast a restart. */
export class Bridge {
  /** What the fakes threw by mistake. */
  readonly errors: string[] = []
  private readonly plugins = new Map<string, Methods>()
  private readonly received: Call[] = []
  private listeners: Call[] = []
  private readonly retained = new Map<string, object[]>()

  constructor(readonly page: Page) {}

  register(plugin: string, methods: Methods) {
    this.plugins.set(plugin, methods)
  }

  /** Once every plug-in is registered. */
  async start() {
    const { page } = this
    await page.exposeFunction('postToNative', (text: string) => this.receive(JSON.parse(text)))
    page.on('request', (request) => {
      if (request.isNavigationRequest() && request.frame() === page.mainFrame()) this.listeners = []
    })
    const names = [...this.plugins].map(([name, methods]): [string, string[]] => [name, Object.keys(methods)])
    await page.addInitScript(prepareWebView, names)
    await page.addInitScript({ path: BRIDGE_SCRIPT })
  }

  /** The options of every call to a method such as "Badge.set", in order. */
  calls(method: string) {
    return this.received
      .filter(({ pluginId, methodName }) => `${pluginId}.${methodName}` === method)
      .map(({ options }) => options)
  }

  /** Sends an event such as "App.backButton". A retained one waits for its first listener. */
  async notify(event: string, data: object, { isRetained = false } = {}) {
    const listeners = this.listeners.filter((call) => eventOf(call) === event)
    if (listeners.length === 0 && isRetained)
      this.retained.set(event, [...(this.retained.get(event) ?? []), data])
    for (const listener of listeners) await this.answer(listener, { success: true, data, save: true })
  }

  private async receive(call: Call) {
    this.received.push(call)
    if (call.methodName === 'addListener') return this.addListener(call)
    if (call.methodName === 'removeListener') {
      this.listeners = this.listeners.filter(({ callbackId }) => callbackId !== call.options.callbackId)
      return
    }
    try {
      const data = await this.plugins.get(call.pluginId)?.[call.methodName]?.(call.options as never)
      await this.answer(call, { success: true, data, save: false })
    } catch (error) {
      if (!(error instanceof Rejection)) this.errors.push(`${call.pluginId}.${call.methodName}: ${error}`)
      const { message, code, data } = error as Rejection
      await this.answer(call, { success: false, error: { message, code, data }, save: false })
    }
  }

  private async addListener(call: Call) {
    const event = eventOf(call)
    const waiting = this.retained.get(event) ?? []
    this.retained.delete(event)
    this.listeners.push(call)
    for (const data of waiting) await this.notify(event, data)
  }

  private async answer({ callbackId, pluginId, methodName }: Call, result: object) {
    const data = JSON.stringify({ callbackId, pluginId, methodName, ...result })
    await this.page
      .evaluate((data) => (window as unknown as WebView).androidBridge.onmessage?.({ data }), data)
      // The app has been closed meanwhile.
      .catch(() => {})
  }
}

const eventOf = ({ pluginId, options }: Call) => `${pluginId}.${options.eventName}`
