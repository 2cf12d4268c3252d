// The whole test: set-up, type check, lint, unit tests, build, the journeys in a real browser.
import { build } from './build.mjs';
import { check } from './check.mjs';
import { run, setUp } from './setup.mjs';

const vitest = (project) => run('npm', ['exec', '--no', '--', 'vitest', 'run', '--project', project]) === 0;

setUp();
if (!check() || !vitest('unit')) process.exit(1);
await build();
if (!vitest('e2e')) process.exit(1);
