import { failure, type SimHandler, type SimServer } from '../types.ts'

/** Where each package's server takes photos: whole pictures as text, and files. */
const PHOTO_PATHS = [
  ['/tolvar/common/file/uploadCachePhoto', '/tolvar/common/file/uploadPhoto'],
  ['/workorder/mobile/uploadCachePhoto', '/workorder/mobile/uploadAppPhoto'],
  ['/safecheck/mobile/uploadCachePhoto', '/safecheck/mobile/uploadAppPhoto'],
  ['/meterread/mobile/uploadCachePhoto', '/meterread/mobile/uploadAppPhoto'],
  ['/app/uploadCachePhoto', '/app/uploadAppPhoto'],
  ['/eng/mobile/uploadCachePhoto', '/eng/mobile/uploadAppPhoto'],
  ['/inspect/mobile/uploadCachePhoto', '/inspect/mobile/uploadAppPhoto'],
]

const takeText: SimHandler = ({ params, keepPicture }) => {
  const [, type, data] = /^data:(image\/[\w.+-]+);base64,(.+)$/s.exec(params.imgStr ?? '') ?? []
  if (!data) return failure('图片数据有误')
  return { photoUrl: keepPicture(Buffer.from(data, 'base64'), type), photoKey: params.photoKey }
}

const takeFile: SimHandler = ({ params, files, keepPicture }) => {
  const [file] = Object.values(files)
  if (!file) return failure('未收到文件')
  return { photoUrl: keepPicture(file.content, file.type), photoKey: params.photoKey }
}

export const server: SimServer = () => ({
  ...Object.fromEntries(
    PHOTO_PATHS.flatMap(([text, file]) => [
      [text, takeText],
      [file, takeFile],
    ]),
  ),
  /** Voice notes; the answer is the recording's address alone. */
  '/tolvar/common/file/uploadDb': ({ files, keepPicture }) => {
    const [file] = Object.values(files)
    return file ? keepPicture(file.content, file.type) : failure('未收到录音')
  },
})
