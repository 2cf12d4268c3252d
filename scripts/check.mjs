// Type check, lint, and a search for files and packages that nobody uses.
import { pathToFileURL } from 'node:url';
import { run, setUp } from './setup.mjs';

export function check() {
  return [
    ['tsc', '--noEmit'],
    ['tsc', '--noEmit', '-p', 'tsconfig.pure.json'],
    ['biome', 'check', '--error-on-warnings', '.'],
    ['knip'],
  ].every(([tool, ...args]) => run('npm', ['exec', '--no', '--', tool, ...args]) === 0);
}

if (import.meta.url === pathToFileURL(process.argv[1]).href) {
  setUp();
  process.exit(check() ? 0 : 1);
}
