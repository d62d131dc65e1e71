/*
 * Mounts a searchable list screen with two tabs and notes each question that its reader is asked.
 * The form is first submitted blank, then with a name, and at last the tab is changed.
 */
import { mountKit, until } from '#testing/kit'
import { ListScreen, screenList, TemplateFieldType, type PageReader } from '#ui'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h } from 'vue'

const fields = [{ enName: 'userName', name: '户名', type: TemplateFieldType.textField }]

test('a search lists nothing before it has a condition; another tab asks the same again', async () => {
  const asked: string[] = []
  const screen = defineComponent({
    mixins: screenList<object>(10, { searchFirst: true }),
    methods: {
      loadPage(): PageReader<object> {
        // Put together when `loadPage` is called, so it holds the tab and conditions of that
        // moment, not those at reading time.
        const question = `${this.active} ${this.search.userName}`
        return async () => {
          asked.push(question)
          return { rows: [{}], total: 1 }
        }
      },
    },
    render() {
      const rows = () => this.list.map(() => h('article', '顾南星'))
      return h(ListScreen, { title: '搜索', fields, tabs: ['未完成', '已完成'] }, rows)
    },
  })
  await mountKit(screen)
  const search = page.getByRole('button', { name: '搜索' }).last()
  // The form opens by itself.
  await userEvent.fill(page.getByLabelText('户名'), ' ')
  await search.click()
  await expect.element(page.getByText('请输入任一搜索条件')).toBeVisible()
  expect(asked).toEqual([])
  await userEvent.fill(page.getByLabelText('户名'), '顾')
  await search.click()
  await until(() => document.querySelector('article'))
  await page.getByRole('tab', { name: '已完成' }).click()
  await until(() => asked.length === 2)
  // The tab's index goes from 0 to 1 while the search stays in force.
  expect(asked).toEqual(['0 顾', '1 顾'])
})
