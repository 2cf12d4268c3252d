import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';

const path = (relative: string) => fileURLToPath(new URL(relative, import.meta.url));

/** The Node.js programs: the main process, the local service and the gateway stand-in. */
export default defineConfig({
  publicDir: false,
  resolve: { alias: { '@': path('src') } },
  build: {
    ssr: true,
    outDir: path('dist/node'),
    emptyOutDir: true,
    target: 'node20',
    rolldownOptions: {
      input: {
        main: path('src/main/main.ts'),
        service: path('src/local-market/service/main.ts'),
      },
    },
  },
});
