// Runs the terminal on pages that follow every change of their source.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { passSignal, root, setUp } from './setup.mjs';

setUp();
const { createServer } = await import('vite');
const pages = await createServer({ configFile: join(root, 'vite.config.ts'), server: { host: '127.0.0.1' } });
await pages.listen();

const app = spawn(process.execPath, [join(root, 'scripts', 'start.mjs'), '--dev', ...process.argv.slice(2)], {
  stdio: 'inherit',
  env: { ...process.env, QUORVANE_TARVIK_DEV_PAGE: pages.resolvedUrls.local[0] },
});
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => passSignal(signal, app));
const [status] = await once(app, 'exit');
await pages.close();
process.exit(status ?? 1);
