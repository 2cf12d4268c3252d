// Takes the pictures of the app's own pages that the help, its films and the page of the public data API show, from
// the simulated market: `npm run page-pictures`, or `npm run page-pictures -- strategy films` after a page has changed.
import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { findBrowser, root, setUp } from './setup.mjs';
import { sharedBuild } from './shared-build.mjs';

setUp();
const { serveKit } = await import('./kit-server.mjs');
const place = await sharedBuild();
const kit = await serveKit();
const env = {
  ...process.env,
  QUORVANE_TARVIK_BUILD: place,
  QUORVANE_TARVIK_BROWSER: findBrowser(),
  QUORVANE_TARVIK_KIT: kit.address,
};
const program = join(place, 'dist', 'node', 'page-pictures.js');
const taking = spawn(process.execPath, [program, ...process.argv.slice(2)], {
  cwd: root,
  env,
  stdio: 'inherit',
});
taking.once('exit', async (status) => {
  await kit.close();
  process.exit(status ?? 1);
});
