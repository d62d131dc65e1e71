/**
 * Builds the question templates for a household visit: the dangers to look for and the device
 * details to write down. Both tables hold groups whose childNodeList entries come from danger or
 * device, which fill in defaults and turn a string of options, split at spaces, into a subList
 * through this helper. An option's id is its parent's id plus its position from 1, so the third
 * option of 2101, 无灶具, is 21013. The key in hiddenRelatedCollectIds relies on that number, so
 * putting an option before it or reordering them means changing the key too.
 */
const named = (id: string) => (subName: string, at: number) => ({ subId: `${id}${at + 1}`, subName })

/**
 * Fields that one entry sets differently from the defaults or in addition to them. They are spread
 * last and therefore win: 1302 turns photoFlag off although danger sets it to true.
 */
interface Asked {
  [key: string]: unknown
}

/** What is looked for: a danger by its number, name and kind of answer. */
const danger = (objectId: string, objectName: string, editType: number, more: Asked = {}, options = '') => ({
  objectId,
  objectName,
  editType,
  subList: options ? options.split(' ').map(named(objectId)) : [],
  sort: Number(objectId),
  photoFlag: true,
  photoNum: 0,
  hiddenDangerLevel: '2',
  changedWay: '1,2',
  changeMeasure: '请联系燃气公司或有资质的单位整改，整改前请勿用气。',
  ...more,
})

/** What is looked for in a household, by gas type; "0" serves all that have none of their own. */
export const objectTemplates = {
  '0': [
    {
      objectId: '11',
      objectName: '灶具',
      multiFlag: true,
      sort: 1,
      childNodeList: [
        danger('1101', '灶具连接管', 2, { photoNum: 1 }, '老化开裂 超过两米 穿墙 未装管卡'),
        danger('1102', '熄火保护', 0, { hiddenDangerLevel: '1' }),
        danger('1103', '灶前阀门', 3, { spreadFlag: true }, '锈蚀 漏气'),
      ],
    },
    {
      objectId: '12',
      objectName: '热水器',
      multiFlag: true,
      sort: 2,
      childNodeList: [
        danger('1201', '烟道', 4, { hiddenDangerLevel: '1' }, '未接出室外 脱落 与油烟机共用'),
        danger('1202', '安装位置', 5, {}, '卧室 浴室 密闭柜内'),
      ],
    },
    {
      objectId: '13',
      objectName: '燃气表与管道',
      multiFlag: false,
      sort: 3,
      childNodeList: [
        danger('1301', '表前阀', 0),
        danger('1302', '管道锈蚀', 1, { photoFlag: false }),
        danger('1303', '私改管线', 0, { hiddenDangerLevel: '1', photoNum: 1 }),
      ],
    },
  ],
}

/**
 * Counterpart of danger for device details, with photoFlag off unless the entry turns it on. The
 * parentId is passed by hand and must equal the collectionId of the group around it. The sort
 * value is the id as a number, so ids must be numeric, and an option must not contain a space,
 * since it would be split in two.
 */
const device = (
  parentId: string,
  collectionId: string,
  collectionName: string,
  editType: number,
  more: Asked = {},
  options = '',
) => ({
  collectionId,
  collectionName,
  parentId,
  editType,
  subList: options ? options.split(' ').map(named(collectionId)) : [],
  sort: Number(collectionId),
  photoFlag: false,
  photoNum: 0,
  ...more,
})

/** What is written down about a household's devices, by customer type. */
export const collectionTemplates = {
  '0': [
    {
      collectionId: '21',
      collectionName: '灶具信息',
      collectionType: 0,
      multiFlag: true,
      sort: 1,
      childNodeList: [
        device(
          '21',
          '2101',
          '灶具类型',
          2,
          { hiddenRelatedCollectIds: { 21013: '2102,2103' } },
          '台式 嵌入式 无灶具',
        ),
        device('21', '2102', '灶具品牌', 3, { searchFlag: true }, '方正 远山 临江'),
        device('21', '2103', '购买年份', 6, { photoFlag: true }),
      ],
    },
    {
      collectionId: '22',
      collectionName: '报警器',
      collectionType: 1,
      multiFlag: false,
      sort: 2,
      childNodeList: [
        device('22', '2201', '安装状态', 2, {}, '已安装 未安装'),
        device('22', '2202', '安装日期', 8),
        device('22', '2203', '编号', 9),
        device('22', '2204', '使用年限', 10),
      ],
    },
    {
      collectionId: '23',
      collectionName: '用气情况',
      collectionType: 0,
      multiFlag: false,
      sort: 3,
      childNodeList: [
        device('23', '2301', '用气设备', 4, {}, '灶具 热水器 壁挂炉'),
        device('23', '2302', '通风条件', 5, { spreadFlag: true }, '有窗 排风扇 无'),
        device('23', '2303', '首次通气', 7),
        device('23', '2304', '说明', 1),
      ],
    },
  ],
}
