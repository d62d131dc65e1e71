/*
 * Keeps two lists for the search for leaks: surveys of pipes, and analyses that hold a pipe's data
 * together with the points measured along it. The two are separate objects, so finishing an
 * analysis leaves the surveys as they are. A point is a filled copy of one template, and both
 * adding and updating points go through fill to get that shape. Both lists are shared within the
 * world and changed in place.
 */
import { page } from '../pages.ts'
import { day } from '../time.ts'
import { failure, type SimServer } from '../types.ts'
import { item, type SimItem } from './templates.ts'

const TYPES: Record<string, string> = { 1: '检测孔', 2: '活结', 3: '相邻管沟', 4: '地裂缝', 5: '出地套管' }

/** What is written down at a point. */
const template = [
  item('pointName', '检测点名称', 0),
  item('soil', '路面', 4, { value: '沥青&&水泥&&土路', extraValue: '沥青&&水泥&&土路' }),
  item('detecTimeOne', '检测时间1', 6),
  item('ethaneOne', '乙烷浓度1（%）', 0),
  item('detecTimeTwo', '检测时间2', 6),
  item('ethaneTwo', '乙烷浓度2（%）', 0),
  item('place', '检测位置', 10, { canEdit: false }),
  item('pointPhoto', '现场照片', 9),
]

/**
 * Gives a survey its defaults; what is in more wins, the id included.
 */
const pipe = (id: string, pipeName: string, more = {}) => ({
  id,
  pipeName,
  detectionLength: '120',
  detectType: '1',
  detectionStartPoint: '滨河路口',
  detectionEndPoint: '明湖路口',
  pipeDiameter: 'DN200',
  pressure: '0.2MPa',
  detectionMethod: '钻孔检测',
  deviceAndNumber: 'QX-3 / 018',
  detectionStaffName: '周雨桐',
  concentration: '0.5',
  address: '栖川市滨河路18号',
  addressDescribe: '人行道',
  teamName: '管网工程部',
  photoUrl: '',
  auditStatus: 0,
  ...more,
})

interface Analysis {
  leakDetection: ReturnType<typeof pipe> & Record<string, any>
  /**
   * One inner list per point, with the entries of the template in their order.
   */
  detectionPointList: SimItem[][]
}

/**
 * An analysis starts with auditStatus 1, unless more says otherwise, where a plain pipe starts
 * with 0.
 */
const analysis = (id: string, pipeName: string, more = {}, points: SimItem[][] = []): Analysis => ({
  leakDetection: pipe(id, pipeName, { auditStatus: 1, ...more }),
  detectionPointList: points,
})

/**
 * A sample point with three answers; the other entries get an empty value. The entries are copied,
 * so the template itself is not filled in.
 */
const answered = (pointName: string) =>
  template.map((entry) => ({
    ...entry,
    value: { pointName, soil: '沥青', ethaneOne: '0.02' }[entry.nameEn] ?? '',
  }))

const makeLeaks = () => ({
  pipes: [
    pipe('Q1', '滨河路中压管'),
    pipe('Q2', '学院街低压管', { detectType: '4', concentration: '12.5', auditStatus: 3 }),
    pipe('Q3', '文庙街中压管', { detectType: '2', auditStatus: 4 }),
  ],
  analyses: [
    analysis('X1', '滨河路中压管', {}, [answered('1号孔'), answered('2号孔')]),
    analysis('X2', '明湖路中压管', { detectType: '3' }),
    analysis('X3', '学院街低压管', { auditStatus: 2, leakStatus: 1, leakDetermine: '泄露' }, [
      answered('1号孔'),
    ]),
    analysis(
      'X4',
      '文庙街中压管',
      {
        auditStatus: 3,
        leakStatus: 0,
        leakDetermine: '正常',
        leakAnalysis: '浓度稳定',
        auditName: '高野',
        auditTime: `${day(-2)} 14:00:00`,
        auditRemark: '同意',
      },
      [answered('1号孔')],
    ),
  ],
})

/** Surveys of pipes for leaks, and the analyses that follow them. */
export const server: SimServer = (world) => {
  const { pipes, analyses } = world.share(makeLeaks)
  const named = <T extends { detectType: string }>(row: T) => ({
    ...row,
    detectTypeDesc: TYPES[row.detectType],
  })
  const find = (id: unknown) => analyses.find(({ leakDetection }) => leakDetection.id === String(id))
  // Returns the full template in its own order, whatever was sent: unknown names are dropped,
  // missing ones become empty, and of two values with the same name the last counts.
  const fill = (values: { name: string; value: string }[]) => {
    const texts = new Map(values.map(({ name, value }) => [name, value]))
    return template.map((entry) => ({ ...entry, value: texts.get(entry.nameEn) ?? '' }))
  }

  return {
    '/app/leakDetection/pageDetectionPipeList': ({ params }) => {
      const { detectType, concentrationFrom: from, concentrationTo: to } = params
      // Concentrations are texts and are compared as numbers, since as text '12.5' would come
      // before '2'. Both bounds are included and an empty one does not limit: from 1 upwards
      // leaves Q2 of the three starting pipes.
      const rows = pipes.filter(
        (row) =>
          (!detectType || row.detectType === detectType) &&
          (!from || Number(row.concentration) >= Number(from)) &&
          (!to || Number(row.concentration) <= Number(to)),
      )
      return page(rows.map(named), params, { total: rows.length })
    },
    '/app/leakDetection/addDetectionPipe': ({ params }) => {
      // With three surveys at the start, the first one added is Q4, and it goes to the front.
      pipes.unshift(pipe(`Q${pipes.length + 1}`, params.pipeName, params))
    },
    '/app/leakDetection/detectionDetail': ({ params }) => {
      const row = pipes.find(({ id }) => id === params.id)
      return row ? { leakDetection: named(row) } : failure('检测记录不存在')
    },
    '/app/ethaneAnalysis/pageList': ({ params }) => {
      // Statuses above 3 are listed together with 3: a 4 is cut to 3 by Math.min and so matches a
      // statusParam of '3'.
      const rows = analyses
        .map(({ leakDetection }) => leakDetection)
        .filter(({ auditStatus }) => Math.min(auditStatus, 3) === Number(params.statusParam))
      return page(rows.map(named), params, { total: rows.length })
    },
    '/app/ethaneAnalysis/detail': ({ params }) => {
      const task = find(params.id)
      return task ? { ...task, leakDetection: named(task.leakDetection), template } : failure('任务不存在')
    },
    '/app/ethaneAnalysis/addPoint': ({ params }) => {
      // Takes several points at once, each a list of names and values. For an unknown task nothing
      // is parsed or added, and no failure is reported.
      find(params.id)?.detectionPointList.push(...JSON.parse(params.detectionPoints).map(fill))
    },
    '/app/ethaneAnalysis/updatePoint': ({ params }) => {
      const points = find(params.id)?.detectionPointList
      // subGroup counts from 1, so '2' replaces the point at index 1. The point is replaced as a
      // whole, and values left out become empty.
      if (points) points[Number(params.subGroup) - 1] = fill(JSON.parse(params.detectionPoint))
    },
    '/app/ethaneAnalysis/finish': ({ params }) => {
      const task = find(params.id)
      if (!task) return failure('任务不存在')
      const { leakStatus, leakAnalysis, remark } = params
      const leakDetermine = leakStatus === '1' ? '泄露' : '正常'
      // Changes the row that the list reads, so a task such as X1 moves from status 1 to status 2
      // with this call. A leakStatus other than '1' is described as normal.
      Object.assign(task.leakDetection, {
        leakStatus: Number(leakStatus),
        leakAnalysis,
        remark,
        leakDetermine,
        auditStatus: 2,
      })
    },
  }
}
