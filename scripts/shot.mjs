// Takes pictures of the real app, signed in with the demo account. Any number of runs go side by side.
import { join } from 'node:path';
import { run, setUp } from './setup.mjs';
import { sharedBuild } from './shared-build.mjs';

setUp();
const place = await sharedBuild();
const env = { ...process.env, QUORVANE_TARVIK_BUILD: place };
process.exit(
  run(process.execPath, [join(place, 'dist', 'node', 'shot.js'), ...process.argv.slice(2)], { env }),
);
