import type { AccidentForm } from '@/domain/incident/accident'
import type { StageAction } from '@/domain/incident/accidentStages'
import { toText, type MaybeId } from '@/domain/values'
import { http, request } from '@/utils/request'
import { postFile } from '@/utils/upload/serverUpload'
import { createFormApi } from './createFormApi'

/** @public */
export { addNote as addAccidentNote, noteList as accidentNoteList } from './formUpdatesApi'

export const accidentApi = createFormApi<AccidentForm>('/form/accident')

/** @public */
export const {
  add: addAccident,
  update: updateAccident,
  get: getAccident,
  getBy: getAccidentBy,
  reviewer: reviewerAccident,
  list: listAccident,
} = accidentApi

// The server has none of the next four paths: the request function answers them, and nothing is stored.

export const updateAccidentBizStage = (data: { id: MaybeId } & StageAction['change']) =>
  http.post('/form/accident/bizStage/update', data)

export const updateAccidentJianJiShu = (data: { id: MaybeId; jianJiShuPhoto: string[] }) =>
  http.post('/form/accident/jianjishu/update', data)

/** @public */
export const uploadAccidentJianJiShu = (data: object) => http.post('/form/accident/jianjishu/upload', data)

/** @public */
export const downPDF = (data: object) =>
  request({
    url: '/form/accident/downPDF',
    method: 'post',
    data,
    header: { 'Content-Type': 'application/x-www-form-urlencoded; charset=UTF-8' },
    responseType: 'arraybuffer',
  })

/** Stores one file through the server and resolves its address. @public */
export async function uploadAccidentAttachment(
  file?: { filePath?: string },
  onProgress?: (percent: number) => void,
) {
  if (!file?.filePath) throw new Error('filePath is required')
  const { data } = await postFile('/infra/file/upload', {
    file: file.filePath,
    fields: { directory: 'images/accident' },
    onProgress: ({ percent }) => onProgress?.(percent),
  })
  return toText(data)
}
