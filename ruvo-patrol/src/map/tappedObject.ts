import { toast } from '#framework'
import { defineComponent } from 'vue'
import type recordOpener from '../components/recordOpener.vue'
import { formPage, handOver } from '../moves'
import { Kind, type Action, type MapObject } from '../record/mapObjects'
import type { Device, Id, PatrolPoint } from '../record/types'
import { withDetails } from '../service/devices'
import type { TaskDetail } from '../service/tasks'

/** The task of each screen, and the tap that it follows; too large for a screen's data. */
const details = new WeakMap<object, TaskDetail>()
const latest = new WeakMap<object, MapObject>()

/** The object whose window is open on a task's map, and what its buttons do, as a mixin. */
export const tappedObject = defineComponent({
  data: () => ({
    tapped: undefined as MapObject | undefined,
    /** The user looks for the place of a hidden danger. */
    isReporting: false,
    /** The record whose audit is shown. */
    audited: '' as Id,
  }),
  ulmIgnore: () => ['tapped', 'isReporting', 'audited'],
  methods: {
    detail(): TaskDetail | undefined {
      return details.get(this)
    },
    setDetail(detail: TaskDetail) {
      details.set(this, detail)
    },
    /** The window opens once its object is known; only the latest tap opens one. */
    async tap(object: MapObject) {
      if (object.kind === Kind.issues && this.isReporting) return
      if (object.isPartOfPipe && !this.detail()?.world.kind.isPointTask) return
      this.closeWindow()
      latest.set(this, object)
      const clear = toast.loading('', { forbidClick: false })
      const detailed = await withDetails(object)
      clear()
      if (latest.get(this) === object) this.tapped = detailed
    },
    closeWindow() {
      latest.delete(this)
      this.tapped = undefined
    },
    act(action: Action, object?: MapObject) {
      object ??= this.tapped
      const detail = this.detail()
      if (!object || !detail) return
      const { id, kind, point, record, thing } = object
      const taskId = detail.task.id
      const device = { ...(thing as Device), markerType: kind }
      if (action === 'audit') this.audited = record!.id
      else if (action === 'report')
        this.ulmOpenPage(formPage('PADangerReport', { taskId, markerType: kind, id, isShow: true }))
      else if (point) this.openPoint(point, action, detail)
      else this.openForm(detail, { device, ...(record && { record: { ...record, deviceId: id } }) })
    },
    openPoint(point: PatrolPoint, action: Action, detail: TaskDetail) {
      const { id, recordId, status, deviceId } = point
      const taskId = detail.task.id
      if (detail.world.kind.isHeat && recordId) {
        const known = detail.world.records.find((record) => record.id === recordId)
        const record = { id: recordId, status: Number(status) === 1 ? 3 : 1, deviceId, taskId, ...known }
        return this.openForm(detail, { record })
      }
      if (action === 'patrol') return this.ulmOpenPage({ name: 'PAPointHandle', params: { taskId, id } })
      handOver(this, { pointHandleDetails: point }, { name: 'PAPointHandleDetails' })
    },
    openForm(
      { task, template, hasSubTemplate }: TaskDetail,
      what: Pick<Parameters<InstanceType<typeof recordOpener>['open']>[0], 'record' | 'device'>,
    ) {
      const opener = this.$refs.opener as InstanceType<typeof recordOpener>
      opener.open({ taskId: task.id, template, hasSubTemplate, ...what })
    },
  },
})
