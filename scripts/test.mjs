// The whole test: set-up, type check, lint, unit tests, build, the journeys in a real browser. `npm run unit` and
// `npm run e2e` are single steps of it, for chosen files if they are named.
import { build } from './build.mjs';
import { check } from './check.mjs';
import { run, setUp } from './setup.mjs';

const vitest = (project, files = []) =>
  run('npm', ['exec', '--no', '--', 'vitest', 'run', '--project', project, ...files]) === 0;

const [project, ...files] = process.argv.slice(2);
setUp();
if (project) process.exit(vitest(project, files) ? 0 : 1);
if (!check() || !vitest('unit')) process.exit(1);
await build();
if (!vitest('e2e')) process.exit(1);
