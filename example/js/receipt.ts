import type { PrintLine } from '#framework'

type Line = Partial<PrintLine> & { content: string }

const QR_CODE = 3
const PICTURE = 1

const text = (content: string, more: Partial<PrintLine> = {}): Line => ({ content, ...more })

/** The receipt of a household's inspection. The two printers differ in how far they feed the paper. */
export function sampleReceipt(printer: 'hyprinter' | 'gprinter'): PrintLine[] {
  const isNarrow = printer === 'gprinter'
  const lines: Line[] = [
    text('入户安检单', {
      position: '1',
      size: 1,
      newlineNum: isNarrow ? 0 : 1,
      contenttype: isNarrow ? QR_CODE : 0,
    }),
    text('用户编号：10023'),
    text('用户姓名：许怀瑾'),
    text('用户地址：青石巷12号2单元301室'),
    text('安检人员：林小舟（工号0815）'),
    text('安检时间：2026-05-18 09:30', { cutoffline: 1 }),
    text('安全隐患：'),
    text('1.燃气灶：无熄火保护，请更换灶具'),
    text('2.连接管：胶管老化，请更换为金属软管'),
    text('3.热水器：烟道未出墙，请停用并整改', { cutoffline: 1 }),
    text('备注：已当面告知用户'),
    text('用户签字：', { newlineNum: 1 }),
    text('https://files.invalid/signature.png', {
      position: 1,
      newlineNum: isNarrow ? 0 : 2,
      cutoffline: 1,
      contenttype: PICTURE,
    }),
    text('1.用气时请保持通风，人离火灭。'),
    text('2.请勿私自改动燃气管道和表具。'),
    text('3.闻到燃气味，请关阀开窗，到室外报修。'),
    text('4.请定期用肥皂水检查接口。'),
    text('燃气公司负责表前设施的维护，表后设施由用户负责保养。', { cutoffline: 1 }),
    text('扫描下方二维码，了解安全用气', { position: 1 }),
    text('https://safety.invalid/', { position: 1, contenttype: QR_CODE }),
  ]
  return lines.map((line) => ({
    position: 0,
    size: 0,
    fontstyle: 0,
    newlineNum: 0,
    cutoffline: 0,
    contenttype: 0,
    ...line,
  }))
}
