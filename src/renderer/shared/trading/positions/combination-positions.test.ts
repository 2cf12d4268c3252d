import { expect, it } from 'vitest';
import { PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import type { PositionCombine } from '@/ctp-trading/records/position';
import { samplePosition } from '@/ctp-trading/testing/sample-records';
import { combinationFloatingPnl, sharedLegVolumeMultiple } from './combination-pnl';
import { mergeCombinationDisplayRows, partitionCatalogCombinationPositions } from './combination-positions';

const COMBO = 'SPD CY611&CY612';
const catalogue = new Map([
  [COMBO, { productClass: PRODUCT_CLASS.combination }],
  ['CY611', { productClass: PRODUCT_CLASS.future }],
  ['odd&future', { productClass: PRODUCT_CLASS.future }],
]);
const detail: PositionCombine = {
  combInstrumentId: COMBO,
  exchangeId: 'CZCE',
  direction: 'LONG',
  hedgeFlag: 'SPECULATION',
  position: 2,
  useMargin: 5000,
  openPrice: 30,
  positionPrice: 28,
  legVolumeMultiple: 5,
};
const held = samplePosition({
  instrumentId: COMBO,
  exchangeId: 'CZCE',
  hedgeFlag: '',
  openCost: 0,
  positionCost: 0,
  positionProfit: 0,
});

it('tells combinations by the catalogue, and by their code where that knows none', () => {
  const positions = ['CY611', COMBO, 'odd&future', 'SP a2611&m2611'].map((instrumentId) => ({
    instrumentId,
  }));
  const { single, combination } = partitionCatalogCombinationPositions(positions, catalogue);
  expect(single.map(({ instrumentId }) => instrumentId)).toEqual(['CY611', 'odd&future']);
  expect(combination.map(({ instrumentId }) => instrumentId)).toEqual([COMBO, 'SP a2611&m2611']);
});

it('takes prices from the details where the counter has no costs, and adds what only they know', () => {
  const short: PositionCombine = { ...detail, direction: 'SHORT', openPrice: Number.MAX_VALUE };
  const rows = mergeCombinationDisplayRows(
    [held, { ...held, posDirection: 'SHORT', openCost: 10 }],
    [detail, { ...short, exchangeId: 'DCE' }, { ...detail, combInstrumentId: 'odd&future' }],
    catalogue,
  );
  expect(rows).toMatchObject([
    { synthesizedOpenPrice: 30, synthesizedPositionPrice: 28, legVolumeMultiple: 5, combineOnly: false },
    { openCost: 10, synthesizedOpenPrice: null, synthesizedPositionPrice: null, legVolumeMultiple: 0 },
    // The counter's mark for a missing price is none.
    {
      exchangeId: 'DCE',
      position: 2,
      useMargin: 5000,
      openCost: 0,
      combineOnly: true,
      synthesizedOpenPrice: null,
      legVolumeMultiple: 0,
    },
  ]);
  expect(rows).toHaveLength(3);
});

it.each([
  ['once, whichever of the two lacks its exchange', [2], { exchangeId: '' }, {}],
  ['once, whichever of the two lacks its exchange', [2], {}, { exchangeId: '' }],
  ['no more once it is closed', [], { position: 0 }, { position: 0 }],
])('shows a combination %s: %o', (_what, lots, position, told) => {
  const rows = mergeCombinationDisplayRows(
    [{ ...held, position: 2, ...position }],
    [{ ...detail, ...told }],
    catalogue,
  );
  expect(rows.map((row) => row.position)).toEqual(lots);
});

it.each([
  ['short', 25, 30, 2, 10, 100],
  ['LONG', 25, 30, 2, 10, -100],
  ['LONG', 0, -3, 1, 5, 15],
  ['LONG', undefined, 30, 2, 10, null],
  ['LONG', Number.MAX_VALUE, 30, 2, 10, null],
  ['LONG', 25, 30, 2, 0, null],
])('%s at %d, opened at %d, %d lots of %d: %d', (direction, last, open, lots, multiple, profit) => {
  expect(combinationFloatingPnl(direction, last, open, lots, multiple)).toBe(profit);
});

it('counts the lot size that both legs share', () => {
  expect([
    sharedLegVolumeMultiple(5, 10, 20),
    sharedLegVolumeMultiple(0, 10, 10),
    sharedLegVolumeMultiple(0, 10, 20),
    sharedLegVolumeMultiple(null, undefined, undefined),
  ]).toEqual([5, 10, 0, 0]);
});
