import { isWebAddress } from '@/domain/files/objectStore'
import type { ImMessage, ImMessageType } from './message'
import { textOf } from './wire'

/** Matches the address of a file on the sender's phone, in the forms of each app that may have sent it. */
const LOCAL_ADDRESS =
  /^((file|blob|wxfile|content):|\/?_(doc|tmp|downloads)\/|\/(data|storage|var|private)\/|https?:\/\/tmp(\/|$)|\w+:.*\/_capacitor_)/i

/** The first of the values that another phone could open; empty when there is none. */
export const remoteAddress = (...values: unknown[]): string =>
  values.map((value) => textOf(value).trim()).find((text) => text && !LOCAL_ADDRESS.test(text)) ?? ''

function mediaAddress(message: ImMessage, ownField: 'imageUrl' | 'videoUrl') {
  const sources: Record<string, unknown>[] = [{ ...message }, message.extraData ?? {}]
  return remoteAddress(...sources.flatMap((from) => [from[ownField], from.url, from.content, from.fileUrl]))
}

export const getMessageImageUrl = (message: ImMessage) => mediaAddress(message, 'imageUrl')

export const getMessageVideoUrl = (message: ImMessage) => mediaAddress(message, 'videoUrl')

export const getRemoteVideoPoster = ({ posterUrl, thumbUrl, extraData }: ImMessage) =>
  remoteAddress(posterUrl, thumbUrl, extraData?.posterUrl, extraData?.thumbUrl)

const onlyWeb = (address = '') => (isWebAddress(address) ? address : '')

/** For showing only: an own video whose poster was not uploaded has it on this phone. */
export const getMessageVideoPoster = (message: ImMessage) =>
  onlyWeb(getRemoteVideoPoster(message)) || message.localPosterPath || message.localThumbPath || ''

const contentAddresses: Partial<Record<ImMessageType, (message: ImMessage) => string>> = {
  image: getMessageImageUrl,
  video: getMessageVideoUrl,
  voice: ({ url }) => remoteAddress(url),
  file: ({ fileUrl }) => remoteAddress(fileUrl),
}

/** Where a picture, video, voice or file may be fetched from; empty unless its sender named a web address. */
export const getDownloadUrl = (message: ImMessage) => onlyWeb(contentAddresses[message.type]?.(message))

/** For showing only: what has yet to be uploaded is on this phone. */
export const getShownAddress = (message: ImMessage) => message.localPath ?? getDownloadUrl(message)

export const canSaveMediaToAlbum = (message: ImMessage) =>
  (message.type === 'image' || message.type === 'video') && getDownloadUrl(message) !== ''
