/*
 * Tests the limits on the attachments of an estimate, both for a finished list and for a file
 * about to be added, and the texts shown for names, sizes and badges.
 */
import { expect, it } from 'vitest'
import { getFileExt } from './fileTypes'
import { getAttachmentName, validateAttachmentList, validateSelectedFile } from './jianjishuAttachments'
import { formatFileSize } from './sizes'

/**
 * A photo despite its ending: the extension has to be read before the query, and in either case.
 */
const photos = (count: number) => Array<string>(count).fill('https://s/a.JPG?sign=1.pdf')

it.each([
  [[...photos(9), ' '], ''],
  [photos(10), '图片最多上传9张'],
  [['a.pdf', 'b.pdf', 'c.gif'], '见积书仅支持图片或PDF'],
  [['a.pdf', 'b.pdf#2', 'c.png'], '只允许上传一个PDF'],
  [['a.pdf', 'c.png'], '图片和PDF不能同时上传'],
])('judges the estimate %j', (list, message) => {
  expect(validateAttachmentList(list)).toBe(message)
})

// 3145728 is 3 * 1024 * 1024, so exactly 3 MB is allowed and one byte more is not.
it.each([
  ['a.pdf', 'pdf', 3145728, [], ''],
  ['a.pdf', 'pdf', 3145729, [], '单个文件不能超过3MB'],
  ['a#b.pdf', 'pdf', 1, [], ''],
  ['a.png', 'pdf', 1, [], '仅支持上传PDF文件'],
  ['a.pdf', 'pdf', 1, ['b.png', 'c.pdf'], '已上传图片，请全部删除后再上传PDF'],
  ['a.pdf', 'pdf', 1, ['', 'b.pdf'], '只允许上传一个PDF，请先删除'],
  ['a.gif', 'image', 1, [], '仅支持上传jpg、jpeg、png图片'],
  ['a.png', 'image', 1, ['b.pdf'], '已上传PDF，请删除后再上传图片'],
  ['a?b#c.PNG', 'image', 1, photos(8), ''],
  ['a.png', 'image', 1, photos(9), '图片最多上传9张'],
])('judges %s as %s of %i bytes beside %j', (fileName, type, fileSize, currentList, message) => {
  expect(validateSelectedFile({ fileName, type, fileSize, currentList })).toBe(message)
})

it('names attachments, sizes and badges', () => {
  // "%E8" alone is only part of a UTF-8 character and cannot be decoded, so that name stays as it
  // was.
  const names = ['https://s/%E8%A6%8B.pdf?a=/b', 'https://s/%E8.pdf', ' '].map(getAttachmentName)
  expect(names).toEqual(['見.pdf', '%E8.pdf', '附件'])
  // 1048575 is one byte short of 1 MB, so it stays in KB although it rounds to 1024.0.
  expect([-1, 1023, 1048575, 1048576].map(formatFileSize)).toEqual(['0B', '1023B', '1024.0KB', '1.0MB'])
  expect(['Docx', 'heic', ''].map(getFileExt)).toEqual(['DOC', 'HEIC', 'FILE'])
})
