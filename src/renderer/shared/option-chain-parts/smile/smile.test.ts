import { expect, it } from 'vitest';
import type { OptionChainQuote } from '../model/chain-model';
import { buildIvPoints, IV_SERIES, type SmileRow } from './iv-points';
import { placeLegMarkers } from './leg-markers';
import { resolveSmileClick } from './smile-click';
import { buildSmileModel } from './smile-model';

const quote = (contract_code: string, iv_bid: number, iv_ask: number, rest = {}) =>
  ({
    contract_code,
    iv_bid,
    iv_ask,
    iv: 20,
    bid: 1,
    ask: 2,
    delta: 0.5,
    oi: 10,
    ...rest,
  }) as OptionChainQuote;
const row = (strike: number, rest: Partial<SmileRow> = {}): SmileRow => ({
  strike,
  call: quote(`m-C-${strike}`, 19, 21),
  put: quote(`m-P-${strike}`, 18, 22),
  ...rest,
});

it('sets the triangles of one strike apart', () => {
  const points = (rows: SmileRow[], range: number) =>
    buildIvPoints(rows, range).map((series) => series.map(({ value }) => value));
  expect(points([row(2500)], 0)).toEqual([
    [[2500.5, 18.92]],
    [[2500.5, 21.08]],
    [[2499.5, 17.92]],
    [[2499.5, 22.08]],
  ]);
  expect(points([row(5)], 0)[0]?.[0]?.[0]).toBeCloseTo(5.001);
  const level = row(2500, { call: quote('m-C-2500', 20, 20), put: quote('m-P-2500', 100, 0) });
  expect(points([level], 200)).toEqual([[[2501, 20]], [[2501, 20]], [], []]);
});

it('draws the strikes that are worth it, without those that have no volatility', () => {
  const rows = [row(2600), row(3000, { call: quote('x', 19, 21, { iv: 100 }) }), row(4000), row(4200)];
  const none = quote('y', 0, 0, { iv: 0 });
  const model = buildSmileModel(
    [...rows.slice(0, 2), row(3500, { call: none, put: none }), ...rows.slice(2)],
    {
      display_strike: [2500, 4000],
      theovol_yday: [
        [2500, 21],
        [2600, 100],
        [3000, 22],
      ],
    },
  );
  expect(model).toMatchObject({ minStrike: 2600, maxStrike: 4000, yesterdayLine: [[3000, 22]] });
  expect(model?.todayLine.map(([strike]) => strike)).toEqual([2600, 3000, 4000]);
  expect(buildSmileModel([], null)).toBeNull();
});

it('tells what a click trades, at the price of this moment', () => {
  const rows = [row(2500, { put: null })];
  const [bids = [], asks = []] = buildIvPoints([row(2500)], 0);
  const onTriangle = (index: number, point: unknown) =>
    resolveSmileClick({ seriesName: IV_SERIES[index]?.name, data: point, value: [2500.5, 21] }, rows);
  expect(onTriangle(1, asks[0])).toMatchObject({
    kind: 'option',
    selection: { columnKey: 'ask', optionType: 'C', strike: 2500, quote: { ask: 2 } },
  });
  expect(onTriangle(2, { ...bids[0], optionType: 'P' })).toBeNull();
  const on = (seriesName: string) => resolveSmileClick({ seriesName, value: [2500, 7] }, rows);
  expect(on('strike_poi_c')).toMatchObject({ kind: 'openInterest', instrumentId: 'm-C-2500' });
  expect(on('strike_oid_p')).toMatchObject({ kind: 'openInterest', instrumentId: '', optionType: 'P' });
  expect(on('今日波动率')).toEqual({ kind: 'curve', strike: 2500 });
  expect(on('昨日波动率')).toBeNull();
});

it('marks the side of a contract that was picked, in its own month', () => {
  const points = buildIvPoints([row(2500)], 0).flat();
  const leg = { contract_code: 'm-C-2500', orderSide: 'buy', expiration: '202609' } as never;
  const place = (expiration: string) => placeLegMarkers(points, [leg], expiration, ([x, y]) => [x, y]);
  expect(place('202609')).toMatchObject([{ x: 2500.5, y: 21.08 }]);
  expect(place('202611')).toEqual([]);
  expect(placeLegMarkers(points, [leg], '202609', () => [Number.NaN, 1])).toEqual([]);
});
