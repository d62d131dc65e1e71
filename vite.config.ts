import { defineConfig } from 'vite'
import { simulatedServers } from './simulator/backend/server.ts'
import { appPlugins, preparedLibraries } from './vite.shared.ts'

const port = Number(process.env.PORT) || 5173

export default defineConfig({
  root: 'app',
  base: './',
  envDir: false,
  cacheDir: `../node_modules/.vite-${port}`,
  plugins: [...appPlugins(), simulatedServers()],
  optimizeDeps: { include: preparedLibraries },
  server: { port, strictPort: true, host: '127.0.0.1', fs: { allow: ['..'] } },
  preview: { port, strictPort: true, host: '127.0.0.1' },
  build: {
    outDir: '../dist',
    emptyOutDir: true,
    target: ['chrome92', 'safari15.4'],
    chunkSizeWarningLimit: 700,
  },
})
