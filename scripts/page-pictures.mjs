// Takes the pictures of the app's own pages that the page of the public data API shows, from the simulated market.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { root, run } from './setup.mjs';

const PAGE = '[data-slot="page"]';
const CHAIN = '.grid-stack-item:has-text("T型报价")';

/** What to do for each picture, in the words of `npm run shot`. */
const PICTURES = {
  'capability-volatility': ['--route', '/volatility/analysis/M', '--only', PAGE],
  'capability-quotes': ['--route', '/future/analysis/CU', '--only', PAGE],
  'capability-flow': ['--route', '/flow/option-flow', '--only', PAGE],
  'capability-gex': ['--route', '/gex/lens', '--wait', '关卡所属月份', '--only', PAGE],
  'capability-option-chain': [
    ...['--size', '2000x1400', '--route', '/workspace', '--wait', '行权价'],
    ...['--only', CHAIN, '--click', `${CHAIN} >> text=主`],
  ],
};

const folder = join(root, 'public', 'shared-static', 'public-api');
mkdirSync(folder, { recursive: true });
const fileOf = (name) => join(folder, `${name}.png`);
const steps = Object.entries(PICTURES).flatMap(([name, acts]) => [...acts, '--save', fileOf(name)]);
const last = fileOf(Object.keys(PICTURES).at(-1));
const shot = join(root, 'scripts', 'shot.mjs');
process.exit(run(process.execPath, [shot, '/market', last, '--trading', '--size', '1100x760', ...steps]));
