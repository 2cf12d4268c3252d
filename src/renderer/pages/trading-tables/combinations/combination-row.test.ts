import { expect, it } from 'vitest';
import { sampleInstrument, samplePosition } from '@/ctp-trading/testing/sample-records';
import type { CombinationDisplayRow } from '../../../shared/trading/positions/combination-positions';
import { openAverageOf, positionAverageOf, profitOf } from './combination-row';

const ID = 'SP m2605&m2609';
const instruments = new Map(
  [
    sampleInstrument({ instrumentId: ID, productClass: '3' }),
    sampleInstrument({ instrumentId: 'm2605' }),
    sampleInstrument({ instrumentId: 'm2609' }),
  ].map((instrument) => [instrument.instrumentId, instrument]),
);

const rowOf = (fields: Partial<CombinationDisplayRow>): CombinationDisplayRow => ({
  ...samplePosition({ instrumentId: ID, position: 2, openCost: 300, positionCost: -40, positionProfit: 7 }),
  synthesizedOpenPrice: null,
  synthesizedPositionPrice: null,
  legVolumeMultiple: 0,
  combineOnly: false,
  ...fields,
});

it.each<[string, Partial<CombinationDisplayRow>, number | undefined, unknown[]]>([
  ['with costs of its own', {}, 30, ['15.00', '-2.00', 300]],
  [
    'with costs of its own, sold below 0',
    { openCost: -1080, posDirection: 'SHORT' },
    -28,
    ['-54.00', '-2.00', -520],
  ],
  ['whose opening cost is not known', { openCost: 0 }, 30, ['0.00', '-2.00', 7]],
  ['with costs of its own that nobody trades', {}, undefined, ['15.00', '-2.00', 7]],
  ['known by its details', { synthesizedOpenPrice: 12.5 }, 20, ['12.50', undefined, 150]],
  ['sold', { synthesizedOpenPrice: 12.5, posDirection: 'SHORT' }, -10, ['12.50', undefined, 450]],
  ['that nobody trades', { synthesizedOpenPrice: 12.5 }, undefined, ['12.50', undefined, null]],
  ['without any price', { combineOnly: true }, 20, [undefined, undefined, null]],
  ['that is not listed', { instrumentId: 'SP x2605&x2609' }, 20, ['-', '-', 7]],
])('a combination %s', (_case, fields, last, shown) => {
  const row = rowOf(fields);
  const averages = [openAverageOf, positionAverageOf].map((read) => read(row, instruments)?.text);
  expect([...averages, profitOf(row, last, instruments)]).toEqual(shown);
});
