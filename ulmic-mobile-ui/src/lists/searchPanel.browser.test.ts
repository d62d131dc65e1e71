/*
 * Combines a search panel with a paged list and follows what a cancelled search does to the form
 * and to the list. Each request notes the name that it asked for, so `asked` shows which
 * conditions were in force. The popup has to be closed before the next step, which is why the
 * tests wait for it each time.
 */
import { mountKit, until } from '#testing/kit'
import { pagedList, PagedView, SearchPanel, TemplateFieldType, type PageReader } from '#ui'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h } from 'vue'

const fields = [{ enName: 'userName', name: '户名', type: TemplateFieldType.textField }]

/** A list with its search; `isSearch`: it shows nothing before one was made. Notes what it was asked for. */
const listScreen = (asked: string[], isSearch: boolean) =>
  defineComponent({
    mixins: [pagedList<object>(10)],
    data: () => ({ search: {} as Record<string, any> }),
    methods: {
      loadPage(): PageReader<object> {
        // Read when the question is made; a reload makes a new one and so sees the current search.
        const { userName = '' } = this.search
        return async () => {
          asked.push(userName)
          return { rows: [{}], total: 1 }
        }
      },
      find(search: Record<string, any>) {
        this.search = search
        this.startOver()
      },
    },
    render() {
      // The prop is left out altogether for a list that needs no search.
      const isAsked = isSearch ? { isAsked: !!this.search.userName } : {}
      return [
        h(SearchPanel, { fields, value: this.search, onSearch: this.find }),
        h(PagedView, isAsked, () => this.list.map(() => h('article', '顾南星'))),
      ]
    },
  })

function pull() {
  const target = document.querySelector('.van-pull-refresh__track')!
  const at = (clientY: number) => [new Touch({ identifier: 1, target, clientX: 50, clientY })]
  const tell = (type: string, touches: Touch[]) =>
    target.dispatchEvent(new TouchEvent(type, { touches, cancelable: true, bubbles: true }))
  tell('touchstart', at(50))
  // Moves down from 50 to 400 in several steps, as a finger would, so that the list takes it for a
  // pull.
  for (const y of [80, 200, 400]) tell('touchmove', at(y))
  tell('touchend', [])
}

const open = () => page.getByRole('button', { name: '搜索' }).first().click()
const field = () => page.getByLabelText('户名')
const closeBeside = () => document.querySelector<HTMLElement>('.van-overlay')!.click()
/**
 * A closed popup may stay in the document, hidden by its style, so only those without `display:
 * none` count as open.
 */
const closed = () => until(() => !document.querySelector('.van-popup:not([style*="display: none"])'))

test.each([
  ['a list that shows everything without a search', false, ''],
  ['a list that shows nothing without one', true, '顾'],
])(
  'a cancelled search empties its form and leaves %s alone until it is pulled',
  async (_, isSearch, last) => {
    const asked: string[] = []
    const { component } = await mountKit(listScreen(asked, isSearch))
    await open()
    await userEvent.fill(field(), '顾')
    await page.getByRole('button', { name: '搜索' }).last().click()
    await until(() => asked.length === 1)
    await closed()

    await open()
    await expect.element(field()).toHaveValue('顾')
    await page.getByRole('button', { name: '取 消' }).click()
    await closed()
    expect(document.querySelectorAll('article')).toHaveLength(1)
    // Cancelling has emptied the form, but a plain reload still asks for the old name.
    component().onLoadRefresh(1)
    await until(() => asked.length === 2)
    await open()
    await expect.element(field()).toHaveValue('')
    await userEvent.fill(field(), '贺')
    closeBeside()
    await closed()
    await open()
    // Closing by a tap on the overlay keeps what was typed, unlike the cancel button.
    await expect.element(field()).toHaveValue('贺')
    closeBeside()
    await closed()

    pull()
    await until(() => asked.length === 3)
    // The pull drops the cancelled condition where the list can do without one, and repeats it
    // where nothing would be listed otherwise. The name typed but not submitted is never asked
    // for.
    expect(asked).toEqual(['顾', '顾', last])
  },
)

test('a setting beside the conditions stays when the search is cancelled', async () => {
  const dataSourceList = ['1', '2'].map((value) => ({ label: `按${value}`, value }))
  const way = { enName: 'way', name: '切换', type: TemplateFieldType.radioField, dataSourceList }
  await mountKit({ render: () => h(SearchPanel, { fields: [way, ...fields], settings: { way: '2' } }) })
  // The second round shows the form as the first cancelling left it.
  for (let times = 0; times < 2; times++) {
    await open()
    await expect.element(page.getByRole('radio', { name: '按2' })).toBeChecked()
    await page.getByRole('button', { name: '取 消' }).click()
    await closed()
  }
})
