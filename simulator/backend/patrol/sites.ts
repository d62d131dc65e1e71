/*
 * Keeps building sites in memory and answers requests to list, add, visit and close them. Each
 * site carries its visits, newest first, and a trace that gathers the details of the work; both
 * are cut off before the site itself is shown. A visit stays open until a call with finish set to
 * 'true' gives it an endTime, and that field decides whether it is returned as the current visit
 * or listed among the past ones. Closing a site adds a visit that has already ended.
 */
import { TOWN } from '../../place.ts'
import { page } from '../pages.ts'
import { personOf } from '../staff.ts'
import { day } from '../time.ts'
import { answer, failure, type SimServer } from '../types.ts'

const LEVELS: Record<string, string> = { 1: '普通看护', 2: '重点看护', 3: '蹲守看护' }

type Site = Record<string, any> & { id: string; visits: Record<string, any>[]; trace: Record<string, any> }

/**
 * The way is an offset from TOWN in thousandths: [2, 1] adds 0.002 to the longitude and 0.001 to
 * the latitude. As more is spread last, it can replace any default.
 */
const site = (id: string, constructionName: string, way: [number, number], more = {}): Site => ({
  id,
  constructionName,
  constructionCompany: '栖川市政工程公司',
  constructionResponsibleName: '邓工',
  constructionMobile: '13800001234,13800005678',
  lastCareTime: `${day(-1)} 15:20:00`,
  careFrequency: '2',
  careFrequencyUnit: '次/天',
  careLevel: 1,
  careStatus: 0,
  startTime: `${day(-9)} 08:00`,
  isLawful: 1,
  constructionAttention: '管线两侧五米内人工开挖。',
  influenceWebsiteDesc: '与中压管平行，间距三米',
  constructionScope: '滨河路至明湖路',
  careLiableId: '8005',
  careLiableName: personOf('8005')!.userName,
  careExecIds: '8002',
  careExecName: personOf('8002')!.userName,
  constructionAddress: '栖川市滨河路22号',
  constructionAddressDescribe: '桥头东侧围挡内',
  constructionLon: TOWN[0] + way[0] / 1000,
  constructionLat: TOWN[1] + way[1] / 1000,
  licencePhotoUrl: '',
  constructionPhotoUrl: '',
  closeTime: '',
  visits: [],
  trace: {},
  ...more,
})

const makeSites = () => [
  site('S1', '滨河路雨污分流', [2, 1]),
  site('S2', '明湖路地铁勘探', [-3, 2], { careLevel: 2, constructionMobile: '13800004321' }),
  site('S3', '学院街热力管沟', [1, -3], { careLevel: 3, isLawful: 0 }),
  site('S4', '文庙街路灯改造', [4, -2], { careStatus: 1, closeTime: `${day(-4)} 10:00:00` }),
]

/** Building sites near the pipes, from the first visit to the last. */
export const server: SimServer = (world) => {
  const sites = world.share(makeSites)
  const find = (id: unknown) => sites.find((known) => known.id === String(id))
  const now = () => `${day()} 10:00:00`
  let count = 0

  // For a site added by a request isLawful may be text, and '0' alone would be truthy, so it goes
  // through Number first.
  const shown = ({ visits: _visits, trace: _trace, ...known }: Site) => ({
    ...known,
    levelDesc: LEVELS[known.careLevel],
    lawfulDesc: Number(known.isLawful) ? '合法' : '不合法',
    careStatusDesc: known.careStatus ? '已关闭' : '看护中',
  })
  // The closing visit never matches, because it is created with its endTime.
  const open = (known?: Site) => known?.visits.find(({ endTime }) => !endTime)

  return {
    '/app/care/pageConstructionCareList': ({ params }) => {
      // Zero is a valid careStatus to ask for, so the filter is skipped only when the value is
      // undefined.
      const rows = sites.filter(
        ({ careStatus, constructionName }) =>
          (params.careStatus === undefined || careStatus === Number(params.careStatus)) &&
          constructionName.includes(params.constructionName ?? ''),
      )
      return page(rows.map(shown), params, { total: rows.length })
    },
    '/app/care/constructionCareDetail': ({ params }) => {
      const known = find(params.id)
      return known ? shown(known) : failure('工地不存在')
    },
    '/app/care/addConstructionCare': ({ params }) => {
      // Sites are never removed, so the length gives a free number: four sites make the next one
      // S5. It lies at TOWN itself unless the params bring coordinates.
      sites.unshift(
        site(`S${sites.length + 1}`, params.constructionName, [0, 0], { ...params, lastCareTime: '' }),
      )
    },
    '/app/care/closeConstructionCare': ({ params }) => {
      const known = find(params.id)
      if (!known) return failure('工地不存在')
      Object.assign(known, { careStatus: 1, closeTime: now() })
      // The params go first, because their id is that of the site and must give way to the visit's
      // own.
      known.visits.unshift({
        ...params,
        id: `C${++count}`,
        recordType: 2,
        createTime: now(),
        endTime: now(),
        careStaffName: '周雨桐',
      })
    },
    '/app/care/traceDetail': ({ params }) => {
      const known = find(params.constructionCareId)
      if (!known) return failure('工地不存在')
      // Picks a word by index: '1' gives the second word. An unset field is passed as 3, past the
      // end of both words, and so becomes empty text instead of a false "no".
      const word = (value: unknown, ...words: string[]) => words[Number(value)] ?? ''
      const { trace, careStatus } = known
      return {
        ...trace,
        careStatus,
        agreementSignDesc: word(trace.agreementSign ?? 3, '未签订', '已签订'),
        digIsLeakDesc: word(trace.digIsLeak ?? 3, '否', '是'),
        backfillIsLeakDesc: word(trace.backfillIsLeak ?? 3, '否', '是'),
      }
    },
    '/app/care/updateTrace': ({ params }) => {
      const known = find(params.constructionCareId)
      if (!known) return failure('工地不存在')
      // Merges, so details sent earlier stay until the same keys are sent again.
      Object.assign(known.trace, params)
    },
    '/app/care/constructionRecordDetail': ({ params }) => open(find(params.constructionCareId)) ?? null,
    '/app/care/addRecord': ({ params }) => {
      const known = find(params.constructionCareId)
      if (!known) return failure('工地不存在')
      // Without the id of the one that is open, a second visit begins.
      let visit = known.visits.find(({ id }) => id === params.id)
      if (!visit) {
        // The counter runs over all sites and is shared with closing visits, so ids don't repeat
        // between sites.
        visit = { id: `C${++count}`, recordType: 1, createTime: now(), careStaffName: '周雨桐' }
        known.visits.unshift(visit)
      }
      const { id } = visit
      const isOver = params.finish === 'true'
      // The id goes in last, so params can't change it. While the visit goes on isOver is false,
      // which Object.assign ignores. If a first call makes C1, a second with id C1 and finish
      // 'true' ends that same visit.
      Object.assign(visit, params, { id }, isOver && { endTime: now(), duration: '25分钟' })
      if (isOver) known.lastCareTime = now()
      return answer(null, { id })
    },
    '/app/care/careRecordList': ({ params }) => {
      const records = (find(params.id)?.visits ?? []).filter(({ endTime }) => endTime)
      // All finished visits form one group, titled with the first seven characters of today's
      // date, whenever they took place. An unknown site gives an empty list, like one without
      // finished visits.
      return records.length ? [{ titleTime: day().slice(0, 7), records }] : []
    },
  }
}
