import { isAnswered, isQueueable, type ImFrame } from '@/domain/im/frames'
import type { Id, MaybeId } from '@/domain/values'
import { tr } from '@/locales'
import { bus } from '@/platform/bus'
import { showToast } from '@/platform/feedback'
import { onNetworkRegained } from '@/platform/network'
import { openSocket, type Socket } from '@/platform/socket'
import { getToken } from '@/utils/auth'
import { can } from '@/utils/permission'
import { socketAddress } from './address'
import { createSendQueue } from './sendQueue'

const HEARTBEAT_MS = 30_000
const MAX_RECONNECT_ATTEMPTS = 10
/** From here on the delay is the longest. */
const LONGEST_DELAY_ATTEMPTS = 5

/** Spread at random, so that the phones of a whole firm do not come back in the same instant. */
const reconnectDelay = (attempts: number) => Math.min(1000 * 2 ** attempts, 30_000) + Math.random() * 1000

type Loss = 'close' | 'error' | 'connect_fail' | 'send_fail' | 'queue_send_fail'

declare module '@/platform/bus' {
  interface AppEvents {
    'websocket:connected': undefined
    'websocket:disconnected': {
      reason: Loss | 'max_reconnect_attempts' | 'manual_disconnect'
      detail?: unknown
    }
  }
}

/** Keeps one socket open for the signed-in user, and their messages until the server has answered them. */
export abstract class Connection {
  isConnected = false
  isConnecting = false
  /** Tries since a socket last held until its first heartbeat. */
  reconnectAttempts = 0
  /** How many sockets have been asked for. Behind the first, messages may have been missed. */
  socketCount = 0
  readonly queue = createSendQueue()
  protected userId: Id | undefined

  private socket: Socket | undefined
  private manualDisconnect = false
  private reconnectTimer: ReturnType<typeof setTimeout> | undefined
  private heartbeatTimer: ReturnType<typeof setInterval> | undefined

  constructor() {
    void onNetworkRegained(() => {
      if (this.userId && !this.manualDisconnect && !this.isConnected && !this.isConnecting)
        this.connect(this.userId, { forceReconnect: true })
    })
  }

  protected abstract receive(text: string): void

  connect(userId = this.userId, { forceReconnect = false } = {}) {
    if (!userId) return console.warn('[WebSocket] no user to connect')
    this.queue.switchUser(userId)
    if (forceReconnect) this.forceResetConnectionState()
    if (this.isConnected || this.isConnecting) return
    if (!can('message.view') || !getToken()) return console.log('[WebSocket] not allowed to connect')

    this.userId = userId
    this.manualDisconnect = false
    this.isConnecting = true
    try {
      this.open(socketAddress(userId, getToken()))
    } catch {
      // The browser's own error quotes the address, token and all.
      this.handleLoss('connect_fail', new Error('The socket could not be opened'))
    }
  }

  /** No reconnect follows, until somebody calls `connect`. */
  disconnect() {
    this.manualDisconnect = true
    this.forceResetConnectionState()
    bus.emit('websocket:disconnected', { reason: 'manual_disconnect' })
  }

  scheduleReconnect() {
    if (this.manualDisconnect || !this.userId || this.reconnectTimer) return
    if (this.reconnectAttempts >= MAX_RECONNECT_ATTEMPTS) {
      console.warn('[WebSocket] gave up reconnecting')
      bus.emit('websocket:disconnected', { reason: 'max_reconnect_attempts' })
      return showToast(tr('连接失败，请检查网络'))
    }
    this.reconnectTimer = setTimeout(() => {
      this.reconnectTimer = undefined
      this.reconnectAttempts++
      this.connect()
    }, reconnectDelay(this.reconnectAttempts))
  }

  forceResetConnectionState() {
    clearTimeout(this.reconnectTimer)
    this.reconnectTimer = undefined
    this.reconnectAttempts = 0
    this.dropSocket()
  }

  clearMessageQueue(userId: MaybeId = this.userId) {
    this.queue.clear(userId)
  }

  /** Sends what waits in a conversation. First ask the server whether it has any of it from an earlier socket. */
  sendWaiting(conversationId: Id) {
    for (const frame of this.queue.waiting(conversationId)) {
      if (!this.isConnected) return
      if (!this.handOver(frame)) return this.handleLoss('queue_send_fail')
    }
  }

  startHeartbeat() {
    this.stopHeartbeat()
    const beat = () => {
      this.reconnectAttempts = 0
      this.transmit({ type: 'heartbeat' })
    }
    this.heartbeatTimer = setInterval(beat, HEARTBEAT_MS)
  }

  stopHeartbeat() {
    clearInterval(this.heartbeatTimer)
  }

  /** True when the frame went out or waits in the queue. */
  protected transmit(frame: ImFrame): boolean {
    if (!this.isConnected) {
      const isQueued = isQueueable(frame) && this.queue.add(frame)
      if (this.reconnectAttempts >= MAX_RECONNECT_ATTEMPTS) this.reconnectAttempts = 0
      this.scheduleReconnect()
      return isQueued
    }
    // An earlier message of the conversation may still wait, and goes first.
    const mustWait = isAnswered(frame) && this.queue.waiting(frame.conversationId).length > 0
    const isKept = isAnswered(frame) && this.queue.add(frame)
    if (mustWait) return isKept
    if (this.handOver(frame)) return true
    this.handleLoss('send_fail')
    return isKept
  }

  private handOver(frame: ImFrame): boolean {
    const hasGone = Boolean(this.socket?.send(JSON.stringify({ ...frame, queuedAt: undefined })))
    if (hasGone && isAnswered(frame)) this.queue.noteSent(frame)
    return hasGone
  }

  private open(address: string) {
    // A replaced socket may still fire events; its late close must not end its successor.
    const isCurrent = (): boolean => this.socket === socket
    const socket = openSocket(address, {
      onOpen: () => isCurrent() && this.handleOpen(),
      onMessage: (text) => isCurrent() && this.receive(text),
      onClose: (detail) => isCurrent() && this.handleLoss('close', detail),
      onError: (error) => isCurrent() && this.handleLoss('error', error),
    })
    this.socket = socket
    this.socketCount++
  }

  private handleOpen() {
    this.isConnecting = false
    this.isConnected = true
    // Each connection has a firm's whole list read again, so one that keeps breaking must come back ever more slowly.
    this.reconnectAttempts = Math.min(this.reconnectAttempts, LONGEST_DELAY_ATTEMPTS)
    this.startHeartbeat()
    bus.emit('websocket:connected')
  }

  private handleLoss(reason: Loss, detail?: unknown) {
    console.log('[WebSocket] disconnected:', reason)
    this.dropSocket()
    bus.emit('websocket:disconnected', { reason, detail })
    this.scheduleReconnect()
  }

  private dropSocket() {
    const { socket } = this
    this.socket = undefined
    this.isConnected = this.isConnecting = false
    this.stopHeartbeat()
    this.queue.noteLoss()
    socket?.close()
  }
}
