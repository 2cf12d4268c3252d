import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import tailwindcss from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { defineConfig, type Plugin } from 'vite';

const path = (relative: string) => fileURLToPath(new URL(relative, import.meta.url));

/** The way from the login window to the first page. */
const FIRST_STEPS = ['index', 'LoginTransitionPage', 'AppShell', 'market.page-view', 'mqtt.esm'];

/**
 * Has the browser compile all functions of the first steps while it loads them, beside the page. It would do so
 * one by one when they are first called: a quarter of the time in which the first page is built.
 */
const compileAhead: Plugin = {
  name: 'compile-ahead',
  generateBundle: {
    // The hint must be the first line of a finished file.
    order: 'post',
    handler(_, bundle) {
      const files = new Set(
        Object.values(bundle).flatMap((file) =>
          file.type === 'chunk' && FIRST_STEPS.includes(file.name) ? [file.fileName] : [],
        ),
      );
      for (const name of files) {
        const chunk = bundle[name];
        if (chunk?.type !== 'chunk') continue;
        chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`;
        for (const imported of chunk.imports) files.add(imported);
      }
    },
  },
};

/** The licence of ECharts asks for a notice beside it. */
const chartNotice: Plugin = {
  name: 'chart-notice',
  generateBundle() {
    const source = readFileSync(path('node_modules/echarts/NOTICE'), 'utf8');
    this.emitFile({ type: 'asset', fileName: 'echarts-notice.txt', source });
  },
};

/** The pages of the windows. */
export default defineConfig({
  root: path('src/renderer'),
  publicDir: path('public'),
  base: './',
  plugins: [react(), tailwindcss(), compileAhead, chartNotice],
  resolve: { alias: { '@': path('src') } },
  build: {
    outDir: path('dist/renderer'),
    emptyOutDir: true,
    target: 'esnext',
    chunkSizeWarningLimit: 2000,
    license: { fileName: 'licenses.md' },
  },
});
