import { defineConfig } from 'vite'

/** The plugin test page lies beside the app, and shares nothing with it. */
export default defineConfig({
  root: 'example',
  base: './',
  envDir: false,
  build: { outDir: '../dist/example', emptyOutDir: true, target: ['chrome92', 'safari15.4'] },
})
