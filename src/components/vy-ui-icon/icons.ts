import {
  Bell,
  BookOpen,
  Bug,
  CalendarDays,
  Car,
  Check,
  CheckCheck,
  CircleQuestionMark,
  Earth,
  Eraser,
  Eye,
  EyeOff,
  Flag,
  Flame,
  Globe,
  Headphones,
  Image,
  Inbox,
  Info,
  Lightbulb,
  List,
  LockKeyhole,
  MailCheck,
  Map as MapSheet,
  MapPin,
  Megaphone,
  MessagesSquare,
  Package,
  ReceiptText,
  RefreshCw,
  RotateCw,
  Search,
  Settings,
  ShoppingCart,
  Smartphone,
  SquarePen,
  Star,
  TriangleAlert,
  User,
  Users,
  Wallet,
  X,
} from '@lucide/vue'
import type { Component } from 'vue'

/** Each name's drawing, then the emoji that stand for it. */
const icons: Record<string, [Component, ...string[]]> = {
  info: [Info],
  warning: [TriangleAlert, '⚠', '⚠\uFE0F'],
  close: [X, '✕', '✖', '×'],
  closeempty: [X, '❌'],
  check: [Check, '✓', '✔', '✅'],
  'double-check': [CheckCheck, '✓✓'],
  list: [List, '📋'],
  compose: [SquarePen, '📝', '📄'],
  notification: [Megaphone, '📢'],
  'notification-filled': [Bell, '🔔'],
  chatboxes: [MessagesSquare, '💬'],
  phone: [Smartphone, '📱'],
  locked: [LockKeyhole, '🔒'],
  eye: [Eye, '👁'],
  'eye-slash': [EyeOff, '🙈'],
  cart: [ShoppingCart, '🛒'],
  wallet: [Wallet, '💵'],
  'wallet-filled': [Wallet, '💰', '💳'],
  'staff-filled': [Users, '👥'],
  'person-filled': [User, '👤'],
  'gear-filled': [Settings, '⚙', '⚙\uFE0F'],
  headphones: [Headphones, '🎧'],
  'flag-filled': [Flag, '📌'],
  search: [Search, '🔍'],
  map: [MapSheet, '🗺\uFE0F'],
  'map-filled': [Earth, '🌏'],
  'star-filled': [Star, '★'],
  'location-filled': [MapPin, '📍'],
  calendar: [CalendarDays, '📅'],
  reload: [RotateCw, '🔄'],
  'fire-filled': [Flame, '⚡'],
  help: [CircleQuestionMark, '❓'],
  loop: [RefreshCw, '⏳'],
  'mark-read': [MailCheck, '📨'],
  'clear-all': [Eraser, '🧹'],
  car: [Car, '🚗'],
  package: [Package, '📦'],
  bulb: [Lightbulb, '💡'],
  bug: [Bug],
  book: [BookOpen, '📚', '📖'],
  inbox: [Inbox, '📭'],
  receipt: [ReceiptText, '🧾'],
  landscape: [Image, '🗼', '🏯', '⛩\uFE0F', '🌸', '🏔\uFE0F', '🌊'],
  language: [Globe],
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

export const resolveIcon = (name: string): Icon => byNameOrAlias.get(name) ?? { name: 'info', drawing: Info }

/** A bare number means pixels; any other unit passes through. */
export function resolveSize(size: number | string): string {
  const text = String(size).trim() || '20'
  return typeof size === 'number' || /^\d+$/.test(text) ? `${text}px` : text
}
