import type { Id } from '@/domain/values'
import { getMessageImageUrl, getMessageVideoUrl, getRemoteVideoPoster, remoteAddress } from './addresses'
import { extraDataFields } from './extraData'
import { blankMessage, type ImMessage, type ImMessageType, type ImOrderCard } from './message'
import { sendTimeFields } from './times'
import { numberOf, textOf } from './wire'

export interface ImPlace {
  title?: string
  address?: string
  latitude?: number
  longitude?: number
  placeId?: string
  place_id?: string
}

export interface ImVideoMeta {
  duration: number
  size: number
  fileName: string
  contentType: string
  width: number
  height: number
  thumbUrl: string
  posterUrl: string
}

export type ImVideoData = Partial<ImVideoMeta> & { localThumbPath?: string; localPosterPath?: string }

/** What the user gives for each kind of message. */
export interface Drafts {
  text: { content: string; extraData?: object | null }
  image: { imageUrl: string }
  location: { location: ImPlace }
  order: { orderData: ImOrderCard }
  voice: { voiceUrl: string; duration: number }
  video: { videoUrl: string; videoData?: ImVideoData }
  file: { fileUrl: string; fileName: string; fileSize: number; fileType: string }
}

/** All but what the server alone writes. */
export type SendableType = Exclude<ImMessageType, 'system' | 'location_share'>

interface Content {
  content: string
  /** A JSON text. */
  extraData?: string
}

/** A message on the wire, the same in a frame and in a posted body. */
export interface MessagePayload extends Content {
  type: SendableType
}

export interface OutgoingMessage extends MessagePayload {
  conversationId: Id
  clientMsgId: string
}

interface Kind<Draft> {
  /** What the draft becomes in the sender's own message record. */
  fields(draft: Draft): Partial<ImMessage>
  /** Built from the record, so that a resend says what the first send said. */
  send(message: ImMessage): Content
  /** Replaces `send` the first time, for a draft with fields that the record does not keep. */
  firstSend?(draft: Draft): Content
  /** Null when there is nothing that another phone could open. */
  forward(message: ImMessage): Content | null
}

const json = (value: object) => JSON.stringify(value)

/** @public */
export function buildVideoMeta(video: Partial<ImVideoMeta>): ImVideoMeta {
  const poster = remoteAddress(video.posterUrl, video.thumbUrl)
  return {
    duration: numberOf(video.duration),
    size: numberOf(video.size),
    fileName: textOf(video.fileName),
    contentType: textOf(video.contentType),
    width: numberOf(video.width),
    height: numberOf(video.height),
    thumbUrl: poster,
    posterUrl: poster,
  }
}

function videoFields({ videoUrl, videoData = {} }: Drafts['video']) {
  const { size, contentType, ...meta } = buildVideoMeta(videoData)
  const { thumbUrl, posterUrl, localThumbPath, localPosterPath } = videoData
  return {
    ...meta,
    content: videoUrl,
    url: videoUrl,
    videoUrl,
    fileSize: size,
    fileType: contentType,
    localThumbPath: localThumbPath || thumbUrl || posterUrl || '',
    localPosterPath: localPosterPath || posterUrl || thumbUrl || '',
  }
}

function videoContent(message: ImMessage): Content {
  const { fileSize: size, fileType: contentType } = message
  const meta = buildVideoMeta({ ...message, size, contentType, posterUrl: getRemoteVideoPoster(message) })
  return { content: getMessageVideoUrl(message), extraData: json(meta) }
}

const imageContent = (message: ImMessage): Content => ({ content: getMessageImageUrl(message) })

const voiceContent = ({ url, content, duration = 0 }: ImMessage): Content => ({
  content: remoteAddress(url, content),
  extraData: json({ duration }),
})

const fileContent = ({ fileUrl, url, fileName = '', fileSize = 0, fileType = '' }: ImMessage): Content => ({
  content: json({ url: remoteAddress(fileUrl ?? url), fileName, fileSize, fileType }),
})

const placeOf = ({ title, address, latitude, longitude }: ImPlace) => ({
  title,
  address,
  latitude,
  longitude,
})

const unlessEmpty = (content: Content) => (content.content ? content : null)

const kinds: { [Type in SendableType]: Kind<Drafts[Type]> } = {
  text: {
    fields: ({ content, extraData }) => ({ text: content, content, ...extraDataFields(extraData) }),
    send: ({ text, extraData }) => ({ content: text, ...(extraData && { extraData: json(extraData) }) }),
    // Its mentions and its reply belong to the conversation it was written in.
    forward: ({ text }) => ({ content: text }),
  },
  image: {
    fields: ({ imageUrl }) => ({ content: imageUrl, url: imageUrl }),
    send: imageContent,
    forward: (message) => unlessEmpty(imageContent(message)),
  },
  location: {
    fields: ({ location }) => ({
      ...placeOf(location),
      placeId: location.placeId || location.place_id || '',
    }),
    firstSend: ({ location }) => ({ content: json(location) }),
    send: (message) => ({ content: json({ ...placeOf(message), placeId: message.placeId ?? '' }) }),
    forward: (message) => ({ content: json(placeOf(message)) }),
  },
  order: {
    fields: ({ orderData }) => ({ order: orderData }),
    send: ({ order }) => ({ content: json(order ?? {}) }),
    forward: ({ order, text }) => ({ content: json(order ?? { text }) }),
  },
  voice: {
    fields: ({ voiceUrl, duration }) => ({ url: voiceUrl, duration }),
    send: voiceContent,
    forward: (message) => unlessEmpty(voiceContent(message)),
  },
  video: {
    fields: videoFields,
    send: videoContent,
    forward: (message) => unlessEmpty(videoContent(message)),
  },
  file: {
    fields: ({ fileUrl, fileName, fileSize, fileType }) => ({ fileUrl, fileName, fileSize, fileType }),
    send: fileContent,
    forward: fileContent,
  },
}

export const isSendable = (type: string): type is SendableType => type in kinds

export const isForwardable = (type: string) => type === 'system' || isSendable(type)

/** The own record of a new message, and what goes out for it. */
export function composeMessage<Type extends SendableType>(
  type: Type,
  draft: Drafts[Type],
  { clientMsgId, avatar, now }: { clientMsgId: string; avatar: string; now: number },
): { message: ImMessage; payload: MessagePayload } {
  const kind = kinds[type]
  const message: ImMessage = {
    ...blankMessage(),
    key: clientMsgId,
    id: clientMsgId,
    clientMsgId,
    from: 'me',
    type,
    avatar,
    status: 'sending',
    ...sendTimeFields(now),
    ...kind.fields(draft),
  }
  return { message, payload: { type, ...(kind.firstSend?.(draft) ?? kind.send(message)) } }
}

export function buildResendPayload(message: ImMessage): MessagePayload | null {
  const { type } = message
  return isSendable(type) ? { type, ...kinds[type].send(message) } : null
}

/** A system notice is passed on as plain text. Null for a share card, and for media without an address. */
export function buildForwardMessagePayload(message: ImMessage): MessagePayload | null {
  const type = message.type === 'system' ? 'text' : message.type
  if (!isSendable(type)) return null
  const content = kinds[type].forward(message)
  return content && { type, ...content }
}
