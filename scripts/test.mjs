// The whole test: set-up, type check, lint, unit tests, build, the journeys in a real browser. `npm run unit` and
// `npm run e2e` take one step of it, for chosen files if they are named.
import { readFileSync, rmSync } from 'node:fs';
import { join, relative } from 'node:path';
import { build } from './build.mjs';
import { check } from './check.mjs';
import { root, run, setUp } from './setup.mjs';

const vitest = (project, args = []) =>
  run('npm', ['exec', '--no', '--', 'vitest', 'run', '--project', project, ...args]) === 0;

/** Named from the root: npm's shell on Windows cuts a path at its spaces. */
const REPORT = 'dist/tests.json';

/** A whole run drives real programs on whatever machine: what fails is taken once more, by itself, before it counts. */
function runAll(project) {
  rmSync(join(root, REPORT), { force: true });
  if (vitest(project, ['--reporter=default', '--reporter=json', `--outputFile.json=${REPORT}`])) return true;
  const { testResults } = JSON.parse(readFileSync(join(root, REPORT), 'utf8'));
  const failed = testResults
    .filter(({ status }) => status === 'failed')
    .map(({ name }) => relative(root, name));
  console.warn(`\nFailed, and taken once more:\n${failed.join('\n')}`);
  return failed.length > 0 && vitest(project, failed);
}

const steps = {
  unit: (files) => vitest('unit', files),
  async e2e(files) {
    await build();
    return vitest('e2e', files);
  },
};

async function runEverything() {
  if (!check() || !runAll('unit')) return false;
  await build();
  return runAll('e2e');
}

const [step, ...files] = process.argv.slice(2);
if (step && !steps[step]) {
  console.error(
    'npm test takes everything; for chosen files: npm run unit -- src/charts, or npm run e2e -- search',
  );
  process.exit(2);
}
setUp();
process.exit((await (step ? steps[step](files) : runEverything())) ? 0 : 1);
