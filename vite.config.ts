import { defineConfig } from 'vite'
import { testPage } from './example/served.ts'
import { simulatedServers } from './simulator/backend/plugin.ts'
import { files, limitStart } from './vite.files.ts'
import { appPlugins, preparedLibraries } from './vite.shared.ts'

const port = Number(process.env.PORT) || 5173

/**
 * Mode "lab" builds what ships together with the lab pages and the plain map: the journeys run on that, since a
 * production build can lose what development still has.
 */
export default defineConfig(({ mode }) => ({
  root: 'app',
  base: './',
  envDir: false,
  cacheDir: `../node_modules/.vite-${port}`,
  plugins: [...appPlugins(), simulatedServers(), testPage(), mode === 'lab' && limitStart(135)],
  optimizeDeps: { include: preparedLibraries },
  server: { port, strictPort: true, host: '127.0.0.1', fs: { allow: ['..'] } },
  preview: { port, strictPort: true, host: '127.0.0.1' },
  build: {
    outDir: mode === 'lab' ? `../node_modules/.lab-${port}` : '../dist',
    emptyOutDir: true,
    target: ['chrome92', 'safari15.4'],
    chunkSizeWarningLimit: 700,
    rolldownOptions: { output: { codeSplitting: { groups: files } } },
  },
}))
