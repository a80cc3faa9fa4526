/*
 * Covers media in both directions. For sending, it checks upload names, limits, and the summary of
 * a batch. For receiving, it checks which addresses may be fetched and what names the copies get,
 * since both come from the sender. The last group follows voices from the release of the record
 * button, through the wave drawn meanwhile, to the choice of the next one to play. Received
 * messages go through `mapMessageRow`, so the mapping of server rows is tested along with the
 * rules.
 */
import { describe, expect, it } from 'vitest'
import { MB } from '@/domain/files/sizes'
import { getDownloadUrl, getMessageVideoPoster } from '../addresses'
import {
  buildVideoPosterFileName,
  getAlbumFileName,
  getBatchSummary,
  getCacheFileName,
  isBlockedFilePickerMedia,
  resolveVideoUploadFileName,
  validateVideoSelection,
} from './media'
import { mapMessageRow } from '../messageRow'
import { pushRecordWaveLevel, restingWave } from './recordWave'
import { findNextUnplayedVoice, isTouchInRecordActionFan, withPlayedId } from './voice'

const TYPES = { image: 2, voice: 6, file: 8, video: 9 }

/**
 * A file carries its address in JSON, the other types as bare content. The extra fields go into
 * `extraData` as well, which is how a sender's own claims get in.
 */
const received = (type: keyof typeof TYPES, url: string, fields = {}, messageId = 1) =>
  mapMessageRow(
    {
      messageId,
      fromUserId: 9,
      messageType: TYPES[type],
      content: type === 'file' ? JSON.stringify({ url, ...fields }) : url,
      extraData: JSON.stringify(fields),
    },
    { mode: 'live' },
  )

describe('what is sent', () => {
  // The type outranks the name, so an .avi of type quicktime becomes .mov, and a video type that
  // is not listed becomes .mp4. Without a video type the name decides, then the path. A leading
  // dot is no extension, hence ".mov.mov".
  it.each([
    ['IMG_0001.MOV', '', 'video/quicktime', 'IMG_0001.mov'],
    ['a.b.avi', '', 'video/quicktime', 'a.b.mov'],
    ['clip.mkv', '', 'video/3gpp', 'clip.mp4'],
    ['clip', '_tmp/1.WEBM?x', '', 'clip.webm'],
    ['', '/a/b\\c.m4v?x=1', '', 'c.m4v'],
    ['.mov', '', '', '.mov.mov'],
    ['', '', 'text/plain', 'video-7.mp4'],
  ])('names the video %j at %j of type %j', (name, path, type, uploadName) => {
    expect(resolveVideoUploadFileName(name, path, type, 7)).toBe(uploadName)
  })

  it('names a poster after its video', () => {
    // Unlike the upload name, ".mov" loses everything here and falls back to the prefix and the
    // time.
    const names = [' trip.mov ', '.mov'].map((name) => buildVideoPosterFileName(name, 7))
    expect(names).toEqual(['trip-poster.jpg', 'video-7-poster.jpg'])
  })

  // Both limits are inclusive. When both are exceeded, the duration is reported.
  it.each([
    [60, 50 * MB, ''],
    [60.5, 51 * MB, '视频时长不能超过60秒'],
    [0, 50 * MB + 1, '视频大小不能超过50MB'],
  ])('judges a video of %d s and %d bytes', (duration, size, refusal) => {
    expect(validateVideoSelection({ duration, size })).toBe(refusal)
  })

  it('keeps pictures and videos out of the documents', () => {
    // Either the type or the extension is enough to block a file. "jpg" without a dot has no
    // extension.
    const files = [['Photo.JPG'], ['a.bin', 'VIDEO/x'], ['a.3gp'], ['jpg']]
    const blocked = files.map(([name = '', type]) => isBlockedFilePickerMedia(name, type))
    expect(blocked).toEqual([true, true, false, false])
  })

  // A file still waiting prevents the plain "failed" text, but is not counted as a success.
  it.each([
    [{ sent: 1 }, '发送成功'],
    [{ sent: 3 }, '已发送3个文件'],
    [{ sent: 2, failed: 1 }, '成功2个，失败1个'],
    [{ waiting: 1, failed: 1 }, '成功0个，失败1个'],
    [{ failed: 2 }, '发送失败'],
  ])('sums up %o', (results, summary) => {
    expect(getBatchSummary(results)).toBe(summary)
  })
})

describe('what a sender names', () => {
  it.each([
    'file:///data/secret',
    '_doc/im_files/1/2.mp4',
    '/storage/emulated/0/a.mp4',
    'https://localhost/_capacitor_file_/data/a.mp4',
    'http://tmp/a.mp4',
    'data:text/html,<script>',
    'javascript:alert(1)',
    '//evil.example/a.mp4',
    '/static/logo.png',
  ])('is never fetched from %s', (address) => {
    for (const type of ['image', 'voice', 'file', 'video'] as const)
      expect(getDownloadUrl(received(type, address))).toBe('')
    // `localPosterPath` comes from the sender here. The poster function shows that field without
    // checking the address, so the mapping must not copy it onto the message.
    expect(
      getMessageVideoPoster(received('video', '', { posterUrl: address, localPosterPath: address })),
    ).toBe('')
  })

  // Dots in the host, the query, the fragment or an earlier folder do not make an extension. An
  // escaped slash spoils the ending, so the name falls back to the default of its type, or to
  // "file" alone.
  it.each([
    ['voice', 'https://x.example/a.M4A?sign=b.c', '', 'voice.m4a'],
    ['voice', 'https://x.example', '', 'voice.mp3'],
    ['video', 'https://x.example/v.1/../../clip', '', 'video.mp4'],
    ['video', 'https://x.example/a.mp4%2f..%2fb#c.d', '', 'video.mp4'],
    ['file', 'https://x.example/a', '../../見積 #2?.PDF', 'file.pdf'],
    ['file', 'https://x.example/a', 'a./../../databases/b', 'file'],
    ['file', 'https://x.example/a', 'a.p%2fdf', 'file'],
  ] as const)('gives the copy of a %s at %s named %j a plain name', (type, url, fileName, name) => {
    expect(getCacheFileName(received(type, url, { fileName }))).toBe(name)
  })

  it("reaches the album under a video's extension", () => {
    const nameFor = (fileName: string) =>
      getAlbumFileName(received('video', 'https://x/a.webm', { fileName }))
    // Only a known video extension is taken from the file name; for "apk" or no name at all the
    // address decides, here webm.
    expect(['trip.MOV', '../a.apk', ''].map(nameFor)).toEqual(['video.mov', 'video.webm', 'video.webm'])
  })
})

describe('voices', () => {
  // On this screen of 375 by 667, the area at a height of 567 reaches from 100 to 275, both
  // included, and at the bottom edge it extends to the left side. Below the screen nothing sends.
  it.each([
    [100, 567, true],
    [99, 567, false],
    [275, 567, true],
    [276, 567, false],
    [187, 550, false],
    [0, 667, true],
    [187, 668, false],
  ])('tells whether a release at %d, %d sends', (x, y, sends) => {
    expect(isTouchInRecordActionFan(x, y, { width: 375, height: 667 })).toBe(sends)
  })

  it('draws a wave that barely stirs in silence, rises fast and falls slowly', () => {
    // The resting heights of the 24 bars: twelve that rise to the middle, then their mirror image.
    const half = [11, 11, 12, 13, 13, 14, 15, 15, 16, 16, 17, 18]
    const bases = [...half, ...[...half].reverse()]
    // The heights change with the time, so steps of 90 ms over 9 seconds sample many phases of the
    // movement.
    for (let now = 0; now < 9000; now += 90) {
      const lifts = pushRecordWaveLevel(restingWave, 0, now).heights.map(
        (height, bar) => height - (bases[bar] ?? 0),
      )
      expect(lifts.filter((lift) => lift < 0 || lift > 2)).toEqual([])
      expect(
        Math.max(...pushRecordWaveLevel({ ...restingWave, level: 1 }, 1, now).heights),
      ).toBeLessThanOrEqual(72)
    }
    // An input above 1 lifts the level to 0.58 in one step, and silence then keeps 74% of it,
    // about 0.43.
    const risen = pushRecordWaveLevel(restingWave, 1.7, 0)
    expect(risen.level).toBe(0.58)
    expect(pushRecordWaveLevel(risen, 0, 0).level).toBeCloseTo(0.58 * 0.74)
  })

  it('remembers the last 500 played, each once', () => {
    const ids = Array.from({ length: 500 }, (_, id) => id)
    // `toBe` asks for the same array: an id already present changes nothing. The string "3" is a
    // different id from the number, so it is added and the oldest drops out.
    expect(withPlayedId(ids, 3)).toBe(ids)
    expect(withPlayedId(ids, '3')).toEqual([...ids.slice(1), '3'])
  })

  it('plays on with the next voice that is new, received, not recalled and reachable', () => {
    const voice = (id: number, fields = {}) => ({
      ...received('voice', 'https://x/a.m4a', {}, id),
      ...fields,
    })
    // One voice for each reason to pass over: own, already played (the callback names 4),
    // recalled, and an address on the sender's phone.
    const skipped = [
      voice(3, { from: 'me' }),
      voice(4),
      voice(5, { isRecalled: true }),
      voice(6, { url: '_doc/a' }),
    ]
    const list = [voice(1), voice(2), ...skipped, voice(7)]
    const after = (id: number) => findNextUnplayedVoice(list, voice(id), (played) => played === 4)?.id
    // After the last voice, or after one that is not in the list, there is nothing to play.
    expect([2, 7, 99].map(after)).toEqual([7, undefined, undefined])
  })
})
