import { readFileSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { findChromium } from '../bootstrap/chromium.mjs'
import { write } from './projectFiles.ts'

/** The logo is a rounded `rect` with the mark drawn over it. */
const looks = {
  logo: '',
  round: 'rect { rx: 50% }',
  square: 'rect { rx: 0 }',
  backdrop: 'rect { rx: 0 } svg > :not(rect, defs) { display: none }',
  mark: 'rect { display: none }',
}

export interface Picture {
  path: string
  /** In pixels; every picture is square. */
  size: number
  look: keyof typeof looks
  /** The share of the width that the logo takes. */
  scale?: number
  /** On white, without an alpha channel. */
  isOpaque?: boolean
}

export async function drawPictures(pictures: Picture[]) {
  const logo = readFileSync('public/static/logo.svg', 'utf8')
  const browser = await chromium.launch({ executablePath: findChromium() })
  try {
    const page = await browser.newPage()
    for (const { path, size, look, scale = 1, isOpaque } of pictures) {
      const layout = `svg { position: fixed; inset: 0; margin: auto; width: ${scale * 100}vw }`
      await page.setViewportSize({ width: size, height: size })
      await page.setContent(`<style>${layout} ${looks[look]}</style>${logo}`)
      write(path, await page.screenshot({ omitBackground: !isOpaque }))
    }
  } finally {
    await browser.close()
  }
}
