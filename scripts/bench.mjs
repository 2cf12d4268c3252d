// Prints how fast the parts of the terminal are: `npm run bench`, or `npm run bench -- strategy trading`.
import { join } from 'node:path';
import { build } from './build.mjs';
import { root, run, setUp } from './setup.mjs';

setUp();
await build();
process.exit(run(process.execPath, [join(root, 'dist', 'node', 'bench.js'), ...process.argv.slice(2)]));
