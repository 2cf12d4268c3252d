// Prints how fast the parts of the terminal are: `npm run bench`, or `npm run bench -- strategy trading`.
import { join } from 'node:path';
import { run, setUp } from './setup.mjs';
import { sharedBuild } from './shared-build.mjs';

setUp();
const place = await sharedBuild();
const env = { ...process.env, QUORVANE_TARVIK_BUILD: place };
process.exit(
  run(process.execPath, [join(place, 'dist', 'node', 'bench.js'), ...process.argv.slice(2)], { env }),
);
