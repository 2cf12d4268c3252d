/*
 * Checks the behaviour that indicators share, apart from any real formula: how settings are
 * merged, which changes ask for calculation, drawing or sorting, how figures get their styles, and
 * what becomes of failed or late results. `create` builds each indicator from one small template,
 * with parts replaced where a test needs it.
 */
import { expect, test, vi } from 'vitest';
import type { IndicatorTemplate } from '../contract';
import { getDefaultIndicatorStyle } from '../styles/default-indicator-style';
import { IndicatorImp } from './indicator';
import { prepareIndicatorFigures } from './indicator-figures';

const template: IndicatorTemplate = {
  name: 'TEST',
  series: 'price',
  precision: 2,
  calcParams: [5, 10],
  // The keys carry the periods, so a test can tell from them which parameters the figures were
  // made from.
  regenerateFigures: (params) => params.map((period) => ({ key: `a${period}`, type: 'line' })),
};
const create = (own: Partial<IndicatorTemplate> = {}) => new IndicatorImp({ ...template, ...own });

test("the symbol's decimals replace the template's, but not a caller's", () => {
  const indicator = create();
  indicator.setSeriesPrecision(1);
  expect(indicator.precision).toBe(1);
  indicator.override({ precision: 3 });
  // A precision given through `override` is marked as the caller's own, and from then on this call
  // changes nothing.
  indicator.setSeriesPrecision(1);
  expect(indicator.precision).toBe(3);
});

// Parameters are compared by content, so an equal list asks for nothing. A new calculation always
// brings a new drawing, and a changed `zLevel` sorting too. Styles alone ask for neither.
test.each([
  [{ calcParams: [5, 10] }, { calc: false, draw: false, sort: false }],
  [{ calcParams: [5, 20] }, { calc: true, draw: true, sort: false }],
  [{ visible: false }, { calc: false, draw: true, sort: false }],
  [{ zLevel: -1 }, { calc: false, draw: true, sort: true }],
  [{ styles: { lines: [{ color: 'red' }] } }, { calc: false, draw: false, sort: false }],
])('%j asks for %j', (request, expected) => {
  const indicator = create();
  // `override` first keeps a copy of the old state, and `shouldUpdateImp` compares with that copy;
  // only the latest `override` counts.
  indicator.override(request);
  expect(indicator.shouldUpdateImp()).toEqual(expected);
});

test('given figures go before those that follow from the parameters', () => {
  const indicator = create();
  expect(indicator.figures.map(({ key }) => key)).toEqual(['a5', 'a10']);
  indicator.override({ calcParams: [7] });
  expect(indicator.figures.map(({ key }) => key)).toEqual(['a7']);
  // The figures made from `calcParams` are set first and then replaced by the given ones.
  indicator.override({ calcParams: [8], figures: [{ key: 'own' }] });
  expect(indicator.figures.map(({ key }) => key)).toEqual(['own']);
});

test('a template can ask for a new calculation at every change', () => {
  // A plain boolean stands for both `calc` and `draw`; `sort` still follows from `zLevel` alone.
  const indicator = create({ shouldUpdate: () => true });
  indicator.override({ visible: true });
  expect(indicator.shouldUpdateImp()).toEqual({ calc: true, draw: true, sort: false });
});

test('lines take the styles in turn, circles the colour of no change', () => {
  const styles = getDefaultIndicatorStyle();
  const lines = Array.from({ length: 6 }, (_, i) => ({ key: `l${i}`, type: 'line' as const }));
  const indicator = create({
    regenerateFigures: null,
    figures: [...lines, { key: 'silent' }, { key: 'dot', type: 'circle' }],
  });
  // The default list has five line styles, so the sixth line takes the first again while its index
  // goes on to 5. The figure without a type is dropped, and the circle starts its own count at 0.
  const prepared = prepareIndicatorFigures(indicator, styles);
  expect(prepared.map(({ styles: { color }, index }) => [color, index])).toEqual([
    ['#FF9600', 0],
    ['#935EBD', 1],
    ['#1677FF', 2],
    ['#E11D74', 3],
    ['#01C5C4', 4],
    ['#FF9600', 5],
    [styles.circles[0]?.noChangeColor, 0],
  ]);
});

test('a failed calculation leaves no values and is reported once; a slow one never covers a later one', async () => {
  const reported = vi.fn();
  vi.stubGlobal('reportError', reported);
  const failing = create({
    calc: () => {
      throw new Error('broken');
    },
  });
  // Old rows are put in place to show that a failure clears them.
  failing.result = [{ a: 1 }];
  await failing.calcImp([]);
  await failing.calcImp([]);
  expect(failing.result).toEqual([]);
  expect(reported).toHaveBeenCalledTimes(1);
  vi.unstubAllGlobals();

  const answers: ((value: number) => void)[] = [];
  const slow = create({
    // Each run leaves its resolver in `answers`, which lets the test choose the order in which
    // runs finish.
    calc: () => new Promise((resolve) => answers.push((a) => resolve([{ a }]))),
  });
  const runs = [slow.calcImp([]), slow.calcImp([])];
  // The second run finishes first. When the first one follows, its number is no longer the latest,
  // and its rows are dropped.
  answers[1]?.(2);
  answers[0]?.(1);
  await Promise.all(runs);
  expect(slow.result).toEqual([{ a: 2 }]);
});
