// The whole test: set-up, type check, lint, unit tests, build, the journeys in a real browser. `npm run unit` and
// `npm run e2e` take one step of it, for chosen files if they are named.
import { build } from './build.mjs';
import { check } from './check.mjs';
import { run, setUp } from './setup.mjs';

const vitest = (project, files) =>
  run('npm', ['exec', '--no', '--', 'vitest', 'run', '--project', project, ...files]) === 0;

const steps = {
  unit: (files = []) => vitest('unit', files),
  async e2e(files = []) {
    await build();
    return vitest('e2e', files);
  },
};

const [step, ...files] = process.argv.slice(2);
setUp();
const hasPassed = step ? await steps[step](files) : check() && steps.unit() && (await steps.e2e());
process.exit(hasPassed ? 0 : 1);
