import { beforeEach, expect, it } from 'vitest';
import {
  chooseTemplate,
  dropKeptStrategies,
  findKeptStrategy,
  keepStrategy,
  noteEntry,
  useKeptStrategies,
} from './kept-strategies';

const months = (...exps: string[]) => ({
  productUnd: 'CU',
  availableExpirations: exps.map((exp) => ({ exp, expDate: `${exp}07` })),
});
const before = months('202607', '202608');
const after = months('202608', '202609');
const built = { definitionId: 59, strategy: { symbol: 'CU2607', isCashSecured: false, items: [] } as never };
beforeEach(dropKeptStrategies);
const shown = () => {
  const state = useKeptStrategies.getState();
  return findKeptStrategy(state, after, '202608')?.definitionId ?? state.definitionId;
};
it('leaves the template chosen on another month alone', () => {
  noteEntry('k', before, '202607');
  keepStrategy(before, '202607', built);
  noteEntry('k', before, '202608');
  chooseTemplate(before, '202608', 45);
  expect(shown()).toBe(45);
  noteEntry('k', after, '202608');
  expect(shown()).toBe(45);
});
it('takes the legs along of the month on which the page stood', () => {
  noteEntry('k', before, '202607');
  keepStrategy(before, '202607', built);
  noteEntry('k', before, '202608');
  chooseTemplate(before, '202608', 45);
  noteEntry('k', before, '202607');
  expect(shown()).toBe(59);
  noteEntry('k', after, '202608');
  expect(shown()).toBe(59);
});
it('also after legs were changed once more on the ending month', () => {
  noteEntry('k', before, '202608');
  chooseTemplate(before, '202608', 45);
  noteEntry('k', before, '202607');
  keepStrategy(before, '202607', built);
  noteEntry('k', before, '202608');
  expect(shown()).toBe(45);
});
