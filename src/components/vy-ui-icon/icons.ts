import * as lucide from '@lucide/vue'
import type { Component } from 'vue'

/** Each name's drawing, then the emoji that stand for it. */
const icons: Record<string, [Component, ...string[]]> = {
  info: [lucide.Info],
  warning: [lucide.TriangleAlert, '⚠', '⚠\uFE0F'],
  close: [lucide.X, '✕', '✖', '×'],
  closeempty: [lucide.X, '❌'],
  check: [lucide.Check, '✓', '✔', '✅'],
  'double-check': [lucide.CheckCheck, '✓✓'],
  list: [lucide.List, '📋'],
  compose: [lucide.SquarePen, '📝', '📄'],
  notification: [lucide.Megaphone, '📢'],
  'notification-filled': [lucide.Bell, '🔔'],
  chatboxes: [lucide.MessagesSquare, '💬'],
  phone: [lucide.Smartphone, '📱'],
  locked: [lucide.LockKeyhole, '🔒'],
  eye: [lucide.Eye, '👁'],
  'eye-slash': [lucide.EyeOff, '🙈'],
  cart: [lucide.ShoppingCart, '🛒'],
  wallet: [lucide.Wallet, '💵'],
  'wallet-filled': [lucide.Wallet, '💰', '💳'],
  'staff-filled': [lucide.Users, '👥'],
  'person-filled': [lucide.User, '👤'],
  'gear-filled': [lucide.Settings, '⚙', '⚙\uFE0F'],
  headphones: [lucide.Headphones, '🎧'],
  'flag-filled': [lucide.Flag, '📌'],
  search: [lucide.Search, '🔍'],
  map: [lucide.Map, '🗺\uFE0F'],
  'map-filled': [lucide.Earth, '🌏'],
  'star-filled': [lucide.Star, '★'],
  'location-filled': [lucide.MapPin, '📍'],
  calendar: [lucide.CalendarDays, '📅'],
  reload: [lucide.RotateCw, '🔄'],
  'fire-filled': [lucide.Flame, '⚡'],
  help: [lucide.CircleQuestionMark, '❓'],
  loop: [lucide.RefreshCw, '⏳'],
  'mark-read': [lucide.MailCheck, '📨'],
  'clear-all': [lucide.Eraser, '🧹'],
  car: [lucide.Car, '🚗'],
  package: [lucide.Package, '📦'],
  bulb: [lucide.Lightbulb, '💡'],
  bug: [lucide.Bug],
  book: [lucide.BookOpen, '📚', '📖'],
  inbox: [lucide.Inbox, '📭'],
  receipt: [lucide.ReceiptText, '🧾'],
  landscape: [lucide.Image, '🗼', '🏯', '⛩\uFE0F', '🌸', '🏔\uFE0F', '🌊'],
  language: [lucide.Globe],
}

interface Icon {
  name: string
  drawing: Component
}

const byNameOrAlias = new Map<string, Icon>(
  Object.entries(icons).flatMap(([name, [drawing, ...aliases]]) =>
    [name, ...aliases].map((key) => [key, { name, drawing }] as const),
  ),
)

export const resolveIcon = (name: string): Icon =>
  byNameOrAlias.get(name) ?? { name: 'info', drawing: lucide.Info }

/** A bare number means pixels; any other unit passes through. */
export function resolveSize(size: number | string): string {
  const text = String(size).trim() || '20'
  return typeof size === 'number' || /^\d+$/.test(text) ? `${text}px` : text
}
