// Speaks with the simulated market that runs beside the terminal: moves its time on.
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { root } from './setup.mjs';

const program = join(root, 'dist', 'node', 'market.js');
if (existsSync(program)) await import(pathToFileURL(program).href);
else console.error('No market is running: "npm start" starts one.');
