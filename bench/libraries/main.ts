import axios from 'axios'
import { Button, Cell, CellGroup, Dialog, Field, Form, Icon, NavBar, Popup, Toast } from 'vant'
import { createApp, h } from 'vue'
import { createRouter, createWebHashHistory, RouterView } from 'vue-router'
import { createStore } from 'vuex'

/** What no app of this kind can do without: the yardstick for the size of ours. */
const controls = [Button, Cell, CellGroup, Dialog, Field, Form, Icon, NavBar, Popup, Toast]
const screen = { render: () => controls.map((control) => h(control)) }

createApp({ render: () => h(RouterView) })
  .use(createStore({}))
  .use(createRouter({ history: createWebHashHistory(), routes: [{ path: '/', component: screen }] }))
  .mount('#app')
axios.get('index.html').catch(console.log)
