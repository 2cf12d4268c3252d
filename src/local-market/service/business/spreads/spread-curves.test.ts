import { expect, it } from 'vitest';
import { spreadsApi } from '@/http/spreads/spreads-api';
import type { LatestSpread, SpreadReference } from '@/http/spreads/spreads-contract';
import { parseTime } from '@/shared-core/clock';
import { serveResearch } from '../../testing/serve-research';

let now = parseTime('2026-03-18 10:35:00') ?? Number.NaN;
const market = serveResearch(() => now);
const { signal } = new AbortController();
const meanOf = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;

interface Curves {
  latest: LatestSpread;
  reference: SpreadReference;
  overlay: readonly {
    year: number;
    selected: boolean;
    points: readonly { relative_day: number; spread: number | null }[];
  }[];
}

/** Works the place in history out anew, from what the page draws. */
async function expectCurvesToAgree(
  detail: Curves,
  row: { spread: number | null; percentile: number | null },
) {
  const { spread, near_contract: near, far_contract: far } = detail.latest;
  expect(spread).toBeCloseTo((await market.lastPrice(near!)) - (await market.lastPrice(far!)), 6);
  expect(row.spread).toBe(spread);

  const own = detail.overlay.find(({ selected }) => selected);
  const today = own?.points.reduce((last, point) => (point.relative_day > last.relative_day ? point : last));
  expect(today?.spread).toBe(spread);
  const shares = detail.overlay
    .filter(({ year }) => year < (own?.year ?? 0))
    .map(({ points }) =>
      points.filter((point) => Math.abs(point.relative_day - (today?.relative_day ?? 0)) <= 7),
    )
    .filter((points) => points.length > 0)
    .map((points) => points.filter((point) => (point.spread ?? 0) < (spread ?? 0)).length / points.length);
  expect(shares).toHaveLength(detail.reference.n_years!);
  expect(row.percentile).toBeCloseTo(100 * meanOf(shares), 4);
  expect(detail.reference.percentile).toBe(row.percentile);
}

it.each(['P', 'RB', 'AU', 'IF'])('places the spreads of %s where their curves show them', async (product) => {
  const { items } = await spreadsApi.calendarBoard(product, false, signal);
  const placed = items.filter(({ state }) => state === 'ok');
  expect(placed.length).toBeGreaterThan(0);
  for (const row of placed) {
    await expectCurvesToAgree(await spreadsApi.calendarDetail(row.family_id, row.selected_year, signal), row);
  }
});

it('does the same for two products', async () => {
  const { items, pairs } = await spreadsApi.intercommodityCloud(signal);
  const placed = items.filter(({ state, pair_id: id }) => state === 'ok' && id === pairs[0]?.id);
  expect(placed.length).toBeGreaterThan(0);
  for (const row of placed) {
    const detail = await spreadsApi.intercommodityDetail(row.family_id, row.selected_year, signal);
    await expectCurvesToAgree(detail, row);
  }
});

it('finds the latest year of a spread by itself', async () => {
  const { items } = await spreadsApi.calendarBoard('P', true, signal);
  const { family_id: family, selected_year: year } = items[0]!;
  expect(await spreadsApi.calendarDetail(family, undefined, signal)).toMatchObject({ selected_year: year });
  await expect(spreadsApi.calendarDetail('P:00-00', undefined, signal)).rejects.toMatchObject({
    status: 404,
  });
});

it('calls the market open as long as one product trades', async () => {
  const metaAt = async (time: string) => {
    now = parseTime(time) ?? Number.NaN;
    return (await spreadsApi.calendarProducts(signal)).meta;
  };
  const night = await metaAt('2026-03-18 01:40:00');
  expect(night).toMatchObject({ is_live: true, observation_at: '2026-03-18T01:40:00+08:00' });
  expect(await metaAt('2026-03-18 03:00:00')).toMatchObject({ is_live: false, live: { status: 'closed' } });
});
