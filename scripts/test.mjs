// The whole test: set-up, type check, lint, unit tests, build, the journeys in a real browser. `npm run unit` and
// `npm run e2e` take one step of it, for chosen files if they are named.
import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { build } from './build.mjs';
import { check } from './check.mjs';
import { root, run, setUp } from './setup.mjs';

const vitest = (project, args) =>
  run('npm', ['exec', '--no', '--', 'vitest', 'run', '--project', project, ...args]) === 0;

const REPORT = join(root, 'dist', 'journeys.json');

function failedFiles() {
  const { testResults } = JSON.parse(readFileSync(REPORT, 'utf8'));
  return testResults.filter(({ status }) => status === 'failed').map(({ name }) => name);
}

const steps = {
  unit: (files = []) => vitest('unit', files),
  /** A journey drives whole programs against the clock. It has failed when it fails twice, each time from the start. */
  async e2e(files = []) {
    await build();
    rmSync(REPORT, { force: true });
    if (vitest('e2e', ['--reporter=default', '--reporter=json', `--outputFile.json=${REPORT}`, ...files])) {
      return true;
    }
    const failed = failedFiles();
    console.warn(`\nFailed, and taken once more:\n${failed.join('\n')}`);
    return failed.length > 0 && vitest('e2e', failed);
  },
};

const [step, ...files] = process.argv.slice(2);
setUp();
const hasPassed = step ? await steps[step](files) : check() && steps.unit() && (await steps.e2e());
process.exit(hasPassed ? 0 : 1);
