import { beforeEach, expect, it } from 'vitest';
import {
  dropKeptStrategies,
  findKeptStrategy,
  keepStrategy,
  noteEntry,
  useKeptStrategies,
} from './kept-strategies';

const listing = (...months: string[]) => ({
  productUnd: 'CU',
  availableExpirations: months.map((exp) => ({ exp, expDate: `${exp}07` })),
});
const [JULY, AUGUST, SEPTEMBER] = ['202607', '202608', '202609'];
const before = listing(JULY, AUGUST, SEPTEMBER);
const after = listing(AUGUST, SEPTEMBER);

const ALUMINIUM = { ...before, productUnd: 'AL' };

const look = (month: string, product = before) => noteEntry('entry', product, month);
const build = (month: string, name = month) =>
  keepStrategy(before, month, { definitionId: Number(name), strategy: { symbol: 'CU', items: [] } });
/** The month on which the strategy was built that the page shows. */
const shownOn = (month: string) => {
  look(month, after);
  return findKeptStrategy(useKeptStrategies.getState(), after, month)?.definitionId.toString();
};

beforeEach(dropKeptStrategies);

it.each<[string, (() => void)[], string | undefined]>([
  ['goes on from there', [() => build(JULY)], JULY],
  ['goes on as it was changed last', [() => build(JULY, AUGUST), () => build(JULY)], JULY],
  ['also after a look at another', [() => build(JULY), () => look(AUGUST), () => look(JULY)], JULY],
  ['also after a look at another product', [() => build(JULY), () => look(JULY, ALUMINIUM)], JULY],
  ['stays behind when another is on the screen', [() => build(JULY), () => look(AUGUST)], undefined],
  [
    'gives way to one of the next month',
    [() => look(AUGUST), () => build(AUGUST), () => look(JULY), () => build(JULY)],
    AUGUST,
  ],
])('a strategy whose month ends %s', (_what, steps, shown) => {
  look(JULY);
  for (const step of steps) step();
  expect([shownOn(AUGUST), shownOn(SEPTEMBER), shownOn(AUGUST)]).toEqual([shown, undefined, shown]);
});
