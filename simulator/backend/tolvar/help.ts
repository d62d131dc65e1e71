/*
 * Serves the fixed product codes for feedback, checks feedback and log uploads without storing
 * them, and returns the chat as a ready-made HTML page.
 */
import { failure, SimPage, type SimServer } from '../types.ts'

const chat = `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<style>
  body { margin: 16px; font: 15px/1.5 sans-serif; background: #f3f5f8; }
  p { width: fit-content; max-width: 80%; padding: 8px 12px; border-radius: 10px; background: #fff; }
</style>
<p>您好，这里是栖川燃气在线客服，请问有什么可以帮您？</p>
</html>`

/** What hangs off the personal page: feedback, the developers' upload and the chat of the customer service. */
export const server: SimServer = () => ({
  '/tolvar/common/productCodeListWithOther': () => ({
    入户安检: 'P0202',
    抄表: 'P0203',
    工单: 'P0201',
    管网巡检: 'P0204',
    工程: 'P0208',
    其他: 'OTHER',
  }),
  '/tolvar/feeback/put': ({ params }) => {
    const { productCode, content, photoList } = JSON.parse(params.reqJson)
    if (!productCode || !content) return failure('反馈内容不完整')
    // `every` holds for an empty list, so feedback without photos passes; one photo lacking its
    // address refuses the whole.
    if (!photoList.every(({ photoUrl }: { photoUrl?: string }) => photoUrl)) return failure('图片未上传')
  },
  '/tolvar/common/file/appLog': ({ files }) => {
    // A missing file is read as `{}` and so ends in the same failure as a file holding an empty
    // object.
    const data = JSON.parse(files.file?.content.toString() ?? '{}')
    if (!Object.keys(data).length) return failure('文件中没有数据')
  },
  '/webChat': () => new SimPage(chat),
})
