import { baseName, readFile, writeTempFile } from '../files'
import { saveToDownloads } from '../files/download'
import { openFileInput } from './fileInput'
import { takeFirst } from './limit'
import type { ChosenFile, ChosenMedia, MediaDevice, MediaSource } from './types'

async function choose(accept: string, source: MediaSource, count: number) {
  const capture = source === 'camera'
  const files = await openFileInput({ accept, capture, multiple: !capture && count > 1 })
  if (files.length === 0) throw new Error('chooseImage:fail cancel')
  return takeFirst(files, count)
}

async function toChosenFile(file: File): Promise<ChosenFile> {
  return { path: await writeTempFile(file, file.name), name: file.name, size: file.size }
}

/** A file input tells nothing of a video, so it is opened to find what a phone's chooser would tell. */
async function toChosenMedia(file: File): Promise<ChosenMedia> {
  const chosen = { ...(await toChosenFile(file)), type: file.type }
  if (!file.type.startsWith('video/')) return chosen
  const { inspectVideo } = await import('./video')
  return { ...chosen, video: await inspectVideo(chosen.path) }
}

/** A browser has no album: the file is downloaded. */
async function download(path: string) {
  saveToDownloads(await readFile(path), path.startsWith('data:') ? 'image' : baseName(path))
}

export const browserMedia: MediaDevice = {
  chooseImages: async (source, count) =>
    Promise.all((await choose('image/*', source, count)).map(toChosenFile)),
  chooseMedia: async (source, count) =>
    Promise.all((await choose('image/*,video/*', source, count)).map(toChosenMedia)),
  // What a closed tab was given is gone.
  findLostPhoto: async () => {},
  saveImage: download,
  saveVideo: download,
}
