import { fileURLToPath } from 'node:url';
import tailwindcss from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';

const path = (relative: string) => fileURLToPath(new URL(relative, import.meta.url));

/** The pages of the windows. */
export default defineConfig({
  root: path('src/renderer'),
  publicDir: path('public'),
  base: './',
  plugins: [react(), tailwindcss()],
  resolve: { alias: { '@': path('src') } },
  build: { outDir: path('dist/renderer'), emptyOutDir: true, target: 'esnext', chunkSizeWarningLimit: 2000 },
});
