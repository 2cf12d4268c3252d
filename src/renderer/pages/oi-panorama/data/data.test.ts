// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest';
import type { OiBundle } from '@/http/panorama/panorama-contract';
import { isOiSymbolPresent, zipFrameRows, zipSectorRows } from './frame-rows';
import { useOiFilterStore } from './hidden-symbols';
import { formatOiSummaryYi, selectSummary } from './market-summary';
import { resetPanorama, useOiStore } from './panorama-store';

beforeEach(resetPanorama);

const store = () => useOiStore.getState();
const state = () => [store().frameIdx, store().playing];

it('plays from the beginning or from the chosen frame, and ends in the present', () => {
  store().togglePlaying(0);
  expect(state(), 'one frame is no replay').toEqual([null, false]);
  store().togglePlaying(9);
  expect(state()).toEqual([0, true]);
  store().setFrameIdx(9, 7);
  expect(state()).toEqual([7, false]);
  store().togglePlaying(9);
  store().advance(9);
  expect(state()).toEqual([8, true]);
  store().advance(9);
  expect(state()).toEqual([null, false]);
  store().advance(9);
  expect(state()).toEqual([null, false]);
});

it.each([
  [9, null],
  [12, null],
  [-2, 0],
])('frame %i of 9 is %s', (index, expected) => {
  store().setFrameIdx(9, index);
  expect(store().frameIdx).toBe(expected);
});

it('clears a selection that is selected again, hidden or of another view', () => {
  const product = { kind: 'symbol', symbol: '橡胶' } as const;
  store().select(product);
  store().select({ kind: 'sector', name: '橡胶' });
  expect(store().selected).toEqual({ kind: 'sector', name: '橡胶' });
  store().select({ kind: 'sector', name: '橡胶' });
  expect(store().selected).toBeNull();

  store().select(product);
  const { toggleSymbol } = useOiFilterStore.getState();
  toggleSymbol('M');
  expect(store().selected).toEqual(product);
  toggleSymbol('橡胶');
  expect(store().selected).toBeNull();
  toggleSymbol('M');
  expect(JSON.parse(localStorage.getItem('local:oi-panorama') ?? '')).toEqual({
    state: { 'close-symbol': ['橡胶'] },
    version: 0,
  });

  store().select(product);
  store().setViewMode('sector');
  expect(store().selected).toBeNull();
});

it('reads frames with holes', () => {
  const bundle: OiBundle = {
    trading_day: '',
    symbols: ['M', 'A', 'CU'],
    names_cn: ['豆粕'],
    sector_names: ['农产品', '金属'],
    frames: [],
  };
  const rows = zipFrameRows(bundle, {
    ts: 0,
    last: [3000],
    chg_pct: [0, 1.5, -2],
    notional: [2.04e8, null, 1e8],
    oi_chg_notional: [5e8, -3e6, -2e8],
  });
  expect(rows[0]).toMatchObject({ nameCn: '豆粕', sector: null, priceUnit: '', last: 3000, oiChgPct: null });
  expect(rows.map(isOiSymbolPresent), 'a change alone is nothing to show').toEqual([true, false, true]);
  const summary = selectSummary(rows);
  expect(summary).toMatchObject({ upCount: 1, downCount: 1, presentCount: 2 });
  expect(formatOiSummaryYi(summary)).toEqual({ increase: '+5.0', decrease: '-2.0', stock: '3.0' });
  const unknown = rows.map((row) => ({ ...row, notional: null, oiChgNotional: null }));
  expect(formatOiSummaryYi(selectSummary(unknown))).toEqual({ increase: '--', decrease: '--', stock: '--' });
  const sectors = zipSectorRows(bundle.sector_names, { x_pct: [1], y_pct: [1], conc: [50] });
  expect(sectors.map(({ fragmented }) => fragmented)).toEqual([true, false]);
});
