import type { ImMessage } from './message'
import { textOf } from './wire'

/** What names a file on some phone, whichever app sent it. */
const LOCAL_ADDRESS =
  /^((file|blob|wxfile|content):|\/?_(doc|tmp|downloads)\/|\/(data|storage|var|private)\/|https?:\/\/tmp(\/|$))/i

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

/** For showing only: an own video whose poster was not uploaded has it on this phone. @public */
export const getMessageVideoPoster = (message: ImMessage) =>
  getRemoteVideoPoster(message) || message.localPosterPath || message.localThumbPath || ''
