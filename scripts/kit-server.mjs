// The interface kit as a built page, for programs that look at it.
import { join } from 'node:path';
import { build, preview } from 'vite';
import { root } from './setup.mjs';

export const kitConfig = {
  configFile: join(root, 'vite.config.ts'),
  root: join(root, 'src', 'kit'),
  // That of `npm run dev` may be in use.
  cacheDir: join(root, 'node_modules', '.vite', 'kit'),
  build: { outDir: join(root, 'dist', 'kit') },
};

/** Yields its address and how to end it. */
export async function serveKit() {
  await build({ ...kitConfig, logLevel: 'warn' });
  const server = await preview({ ...kitConfig, preview: { port: 0, host: '127.0.0.1' } });
  return { address: server.resolvedUrls.local[0], close: () => server.close() };
}
