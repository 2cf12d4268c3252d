import { expect, it } from 'vitest';
import { describeSavedFilter, listFilterParts } from '../saved-filters/filter-description';
import { readSavedFilters } from '../saved-filters/read-saved-filters';
import { createDefaultFilters } from './flow-filters';
import { validateInput, validateRange, withinLimits } from './number-entry';
import { FIELD_CONFIG_BY_FIELD } from './option-fields';
import { buildRankingConditions } from './ranking-conditions';

const set = (filterValues: Record<string, Partial<{ min: string; max: string }>>) => ({
  filterValues: Object.fromEntries(
    Object.entries(filterValues).map(([field, value]) => [field, { min: '', max: '', ...value }]),
  ),
});

it.each<[string, Parameters<typeof buildRankingConditions>[0], unknown[]]>([
  ['nothing chosen', { sector: '', exchange: '', ...createDefaultFilters() }, []],
  ['a year less a day', { dteRange: [0, 364] }, [['dte', [0, 364]]]],
  [
    'sector before exchange',
    { exchange: 'DCE', sector: 'AG' },
    [
      ['sector', 'AG'],
      ['exchange', 'DCE'],
    ],
  ],
  ['an open end', set({ volume: { min: '10' } }), [['volume', ['10', '']]]],
  ['0 is a bound', set({ oiChange: { min: '0' } }), [['oiChange', ['0', '']]]],
  ['a minus on its way to a number', set({ otmPct: { min: '-', max: '5' } }), [['otmPct', ['', '5']]]],
  ['a minus alone', set({ otmPct: { min: '-' } }), []],
  ['a choice', set({ optType: { min: 'C' } }), [['optType', 'C']]],
  ['a text in the wrong place', set({ full_name: { max: '豆粕' } }), []],
  ['a field of another day', set({ gamma: { max: '1' } }), [['gamma', ['', '1']]]],
])('asks for %s', (_name, chosen, expected) => {
  expect(buildRankingConditions(chosen).map(({ field, value }) => [field, value])).toEqual(expected);
});

it.each([
  ['volume', '1a2', '12', '12', true],
  ['volume', '12345678', '1234567', '1000000', false],
  ['otmPct', '1.2.3', '1.2', '1.2', true],
  ['otmPct', '1.234', '1.2', '1.2', true],
  ['otmPct', '1。5', '1.5', '1.5', true],
  ['otmPct', '5-', '5', '5', true],
  ['otmPct', '-50', '-50', '-50', true],
  ['otmPct', '-200', '-200', '-100', false],
  ['oiChangePct', '2000', '2000', '1000', false],
  ['oiChange', '-', '-', '-', false],
  ['oiChange', '5-3', '5-3', '5-3', false],
  ['full_name', '豆粕 2605', '豆粕 2605', '豆粕 2605', true],
])('keeps of %s "%s" what can stand there: "%s", then "%s"', (field, typed, kept, left, isValid) => {
  const config = FIELD_CONFIG_BY_FIELD.get(field)!;
  const shown = validateInput(typed, config);
  expect([shown, withinLimits(shown, config), validateRange(shown, config)]).toEqual([kept, left, isValid]);
});

it('says what a filter is made of', () => {
  const filter = {
    dteRange: [10, 10] as [number, number],
    selectedSector: 'AG',
    ...set({
      otmPct: { min: '5', max: '10' },
      volume: { min: '100' },
      oiChangePct: { max: '20' },
      optType: { min: 'C' },
      gamma: { min: '1' },
      oi: {},
    }),
  };
  const nameOf = () => '农产品';
  expect(describeSavedFilter(filter, nameOf)).toEqual([
    '板块：农产品',
    '到期：10天',
    '实虚值：5-10%',
    '成交量 >= 100',
    '增仓率 <= 20%',
    '期权类型：认购',
  ]);
  expect(listFilterParts(filter, nameOf).slice(0, 4)).toEqual([
    '板块：农产品',
    '到期日：10 - 10 天',
    '实虚值：5 - 10',
    '成交量：100 - 无限制',
  ]);
  expect(listFilterParts(filter, nameOf)).toContain('期权类型：认购');
  expect(describeSavedFilter({ ...createDefaultFilters(), selectedSector: '' }, nameOf)).toEqual([
    '无特定条件',
  ]);
});

it('reads a kept filter as far as it goes', () => {
  const odd = { id: 1, name: '大单', dteRange: null, filterValues: { volume: { min: 100 }, oi: null } };
  expect(readSavedFilters([null, odd as never])).toEqual([
    {
      ...odd,
      dteRange: [0, 365],
      filterValues: { volume: { min: '100', max: '' } },
      selectedSector: '',
    },
  ]);
});
