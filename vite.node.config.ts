import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';

const path = (relative: string) => fileURLToPath(new URL(relative, import.meta.url));

/** The Node.js programs: the main process, the local service, the stand-in gateway and the tools. */
export default defineConfig({
  // A build may be started from any folder.
  root: path('.'),
  publicDir: false,
  resolve: { alias: { '@': path('src') } },
  // An installed version runs from its own folder, without packages beside it.
  ssr: { noExternal: ['fflate', 'ws', 'zod'] },
  build: {
    ssr: true,
    outDir: path('dist/node'),
    emptyOutDir: true,
    target: 'node20',
    license: { fileName: 'licenses.md' },
    rolldownOptions: {
      input: {
        main: path('src/main/main.ts'),
        service: path('src/local-market/service/main.ts'),
        'launch-settings': path('src/local-market/service/launch-settings.ts'),
        gateway: path('src/local-market/gateway/main.ts'),
        clock: path('src/market-clock/install.ts'),
        'run-clock': path('src/local-market/control/run-clock.ts'),
        market: path('src/local-market/control/main.ts'),
        bench: path('src/bench/main.ts'),
        'ladder-relay': path('src/bench/ladder/relay-thread.ts'),
        shot: path('e2e/shot.ts'),
        'page-pictures': path('e2e/pictures/main.ts'),
      },
    },
  },
});
