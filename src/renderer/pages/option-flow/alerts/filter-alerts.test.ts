import { describe, expect, it } from 'vitest';
import {
  DEFAULT_OPTION_FLOW_FILTER_SETTINGS,
  filterOptionFlowItems,
  type OptionFlowFilterSettings,
} from './filter-alerts';
import { type OptionFlowItem, parseOptionFlowInstrument } from './option-flow-item';

it.each([
  ['OPT_DCE_M:202509:C:3000', { exchange: 'DCE', product: 'M', exp: '202509', expShort: '2509' }],
  ['OPT_DCE_M_MS:2509:P:3000:x', { product: 'M_MS', expShort: '2509', right: 'P', strike: '3000' }],
  ['OPT_M:202509:C:3000', { exchange: '', product: 'M' }],
  ['M:202509:C:3000', { symbolId: 'M', exchange: '', product: '' }],
])('reads %s', (instrument, parts) => {
  expect(parseOptionFlowInstrument(instrument)).toMatchObject(parts);
});

const single: OptionFlowItem = {
  time: '10:00:00',
  instrument: 'OPT_DCE_M:202509:C:3000',
  contract_code: 'm2509-C-3000',
  rule_id: 'r001_single_trade',
  side: 'ask',
  window_volume: 60,
  window_premium: 90_000,
};
const move = { ...single, rule_id: 'r002_1m_pct_move', pct_change: '-3.5%' };
const burst = { ...single, rule_id: 'r003_repeated_aggressive_burst' };
const newRule = { ...single, rule_id: 'r004' };
const put = { ...single, instrument: 'OPT_CZCE_MA:202509:P:3000' };
const unreadable = { ...single, instrument: 'm2509' };
const M = [{ symbolId: 'OPT_DCE_M' }];

describe('the filter', () => {
  it.each<[string, OptionFlowItem, Partial<OptionFlowFilterSettings>, boolean]>([
    ['lots', single, { minVolume: 60 }, true],
    ['lots', single, { minVolume: 61 }, false],
    ['premium', single, { singleTradeMetric: 'premium', minSinglePremium: 90_001 }, false],
    [
      'premium instead of lots',
      single,
      { singleTradeMetric: 'premium', minSinglePremium: 1, minVolume: 99 },
      true,
    ],
    ['kind', single, { showSingleTrade: false }, false],
    ['no lots', { ...single, window_volume: undefined }, {}, false],
    ['falling move', move, { minPctMove: 3 }, true],
    ['falling move', move, { minPctMove: 4 }, false],
    ['premium of a move', move, { minPctMovePremium: 90_001 }, false],
    ['a move that is no number', { ...move, pct_change: '--' }, { minPctMove: 50 }, true],
    ['no move', { ...move, pct_change: undefined }, {}, false],
    ['burst', burst, { minBurstPremium: 90_001 }, false],
    ['a rule of tomorrow', newRule, {}, true],
    ['a rule of tomorrow', newRule, { showPctMove: false }, false],
    ['calls', put, { showPut: false }, false],
    ['puts', put, { showCall: false }, true],
    ['unreadable option', unreadable, {}, true],
    ['calls', unreadable, { showPut: false }, false],
    ['exchange', single, { selectedExchanges: ['DCE'] }, true],
    ['exchange', put, { selectedExchanges: ['DCE'] }, false],
    ['products', put, { filterMode: 'symbol' }, false],
    ['products', single, { filterMode: 'symbol', selectedExchanges: ['CZCE'] }, true],
  ])('by %s', (_, item, patch, passes) => {
    const settings = { ...DEFAULT_OPTION_FLOW_FILTER_SETTINGS, ...patch };
    expect(filterOptionFlowItems([item], settings, M)).toHaveLength(Number(passes));
  });

  it('keeps every product when none is given', () => {
    const settings = { ...DEFAULT_OPTION_FLOW_FILTER_SETTINGS, filterMode: 'symbol' as const };
    expect(filterOptionFlowItems([put, unreadable], settings)).toHaveLength(2);
  });
});
