/*
 * Builds a few sample files in memory when the module loads and serves them under /chat-samples.
 * The same table supplies both the routes and the url and size written into seeded messages, so
 * the two cannot disagree.
 */
import { readFileSync } from 'node:fs'
import type { Api } from '../core/api.ts'
import type { Tenant } from '../core/collection.ts'
import { drawPdf } from '../files/pdf.ts'

const SAMPLE_RATE = 8000
export const VOICE_SECONDS = 3

/** A chime, as 8-bit mono WAV. */
function drawVoice() {
  // Samples of 8-bit WAV are unsigned with silence at 128, and a swing of 50 keeps them between 78
  // and 178. Each second starts loud and fades out, at 440, 550 and then 660 Hz.
  const sound = Buffer.alloc(SAMPLE_RATE * VOICE_SECONDS).map((_, index) => {
    const time = index / SAMPLE_RATE
    return 128 + 50 * (1 - (time % 1)) * Math.sin(2 * Math.PI * (440 + 110 * Math.floor(time)) * time)
  })
  const number = (value: number) => Buffer.from(new Uint32Array([value]).buffer)
  // Two entries each pack a pair of 16-bit fields, low half first: PCM with one channel, then one
  // byte per frame with 8 bits per sample.
  const format = [16, 0x1_0001, SAMPLE_RATE, SAMPLE_RATE, 0x8_0001].map(number)
  // The RIFF size leaves out its own first 8 bytes: 24000 samples give 24036.
  const head = [Buffer.from('RIFF'), number(36 + sound.length), Buffer.from('WAVEfmt '), ...format]
  return Buffer.concat([...head, Buffer.from('data'), number(sound.length), sound])
}

const media = {
  'voice.wav': { type: 'audio/wav', bytes: drawVoice() },
  'video.webm': { type: 'video/webm', bytes: readFileSync(new URL('video.webm', import.meta.url)) },
  'checklist.pdf': {
    type: 'application/pdf',
    bytes: Buffer.from(
      drawPdf(['Winter checklist', '1. Studless tyres', '2. Washer fluid', '3. Ice scraper']),
    ),
  },
}

/** A file that seeded messages point to. */
export const sampleMedia = (tenant: Tenant, name: keyof typeof media) => ({
  url: `${tenant.origin}/chat-samples/${name}`,
  size: media[name].bytes.length,
})

export function chatMediaRoutes({ app }: Api) {
  for (const [name, { type, bytes }] of Object.entries(media))
    app.get(`/chat-samples/${name}`, (c) => c.body(new Uint8Array(bytes), 200, { 'Content-Type': type }))
}
