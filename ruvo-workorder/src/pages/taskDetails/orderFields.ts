import {
  flagExtra,
  flagOn,
  TemplateFieldType,
  type FormGroups,
  type TemplateField,
  type TemplateGroup,
} from '#ui'
import { defineComponent } from 'vue'
import { formFields, prepareForm } from '../../record/formRules'
import { orderClock } from './orderClock'

/** The order's form as it is drawn now, as a mixin. */
export const orderFields = defineComponent({
  mixins: [orderClock],
  data: () => ({ checkFlag: 0 }),
  computed: {
    photoSources(): string[] {
      const { tenantFlag, order } = this
      const ofTenant = flagOn(tenantFlag, 'woMobileProcessingPhotoOriginFlag')
        ? tenantFlag.woMobileProcessingPhotoOriginFlag.extra
        : ''
      return String(order?.processPhotoOrigin || ofTenant || 'album,camera').split(',')
    },
    groups(): TemplateGroup[] {
      const {
        tenantFlag: flags,
        order,
        photoData,
        photoSources: origin,
        isExecuting,
        isEditable,
        form,
      } = this
      const place = { flags, order: order ?? {}, photoData, origin, isExecuting, isEditable, form }
      return prepareForm(this.templates, { ...place, beforePhoto: this.beforePhoto })
    },
    fields(): TemplateField[] {
      return formFields(this.groups)
    },
    /** For photos that belong to the order, but to none of its fields. */
    otherPhotoField(): TemplateField {
      const { photoSources: origin, photoData: otherData } = this
      const type = TemplateFieldType.photoField
      return { enName: 'otherPhoto', name: '上传图片', type, fieldLength: 10, save: false, origin, otherData }
    },
    scenePhotoField(): TemplateField | undefined {
      const isWanted = flagExtra(this.tenantFlag, 'confirmSceneDetails').scenePhotos
      return isWanted ? this.otherPhotoField : undefined
    },
  },
  methods: {
    /** Marks what is missing in the form, or in its first groups alone, and leads to it. */
    async isFilledIn(groupCount?: number) {
      this.checkFlag = 1
      await this.$nextTick()
      return (this.$refs.groups as InstanceType<typeof FormGroups>).check(groupCount)
    },
  },
})
