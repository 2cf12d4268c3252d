// Takes a picture of a route of the real app, signed in with the demo account.
import { join } from 'node:path';
import { build } from './build.mjs';
import { root, run, setUp } from './setup.mjs';

setUp();
await build();
process.exit(run(process.execPath, [join(root, 'dist', 'node', 'shot.js'), ...process.argv.slice(2)]));
