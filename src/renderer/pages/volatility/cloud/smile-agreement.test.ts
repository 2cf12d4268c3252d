import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type LocalService, startLocalService } from '@/local-market/service/local-service';
import { ServiceClient } from '@/local-market/service/testing/service-client';
import { parseTime } from '@/shared-core/clock';
import type { SmilePoint } from '../../../shared/market-parts/smile/expiry-data';
import { readVolatilityData } from '../../../shared/market-parts/smile/read-expiry-data';
import { readCloudColors } from './colors';
import { heatmapColumns } from './heatmap-columns';
import { processSurfacemapData } from './surfacemap-data';

let dataFolder: string;
let service: LocalService;

/** The market stands still. */
beforeAll(async () => {
  dataFolder = mkdtempSync(join(tmpdir(), 'cloud-'));
  const now = parseTime('2026-12-30 10:40:00') ?? Number.NaN;
  service = await startLocalService({ dataFolder, now: () => now, deliverSms: () => {} });
});
afterAll(async () => {
  await service.close();
  rmSync(dataFolder, { recursive: true });
});

/** The smile at the strike with that delta, on the line between the strikes beside it. */
function volatilityAt(
  delta: number,
  deltas: readonly SmilePoint[] = [],
  smile: readonly SmilePoint[] = [],
): number {
  const next = deltas.findIndex(([, value]) => value <= delta);
  const [before, after] = [next - 1, next].map((at) => ({
    delta: deltas[at]?.[1] ?? Number.NaN,
    volatility: smile[at]?.[1] ?? Number.NaN,
  }));
  const part = (before!.delta - delta) / (before!.delta - after!.delta);
  return before!.volatility + part * (after!.volatility - before!.volatility);
}

it.each(['P', 'CU', 'AU', 'IO'])('shows the volatilities of the smiles of %s', async (product) => {
  const client = new ServiceClient(service);
  const get = async (path: string) => (await client.call('GET', path)).result;
  const [row] = processSurfacemapData({ [product]: (await get('surfacemap'))[product] }, []);
  const smiles = readVolatilityData(await get(`volatility-surface/${product === 'IO' ? 'IF' : product}`));
  const colors = readCloudColors(() => '#000000');
  const columns = heatmapColumns(row!, {
    dataType: 'tday',
    sortDirection: 'asc',
    showBorders: false,
    colors,
  });
  const compared = columns.flatMap(({ title, cells }) => {
    const smile = smiles[`20${title}`];
    if (smile?.is_ready_fit !== '1') return [];
    const shown = (level: string) => Number(cells.find(({ label }) => label === level)?.text);
    const { theovol_tday, delta_tday_put, delta_tday_call, atmvol_tday } = smile;
    expect(shown('50')).toBeCloseTo(Number(atmvol_tday), 1);
    return [
      [shown('20P'), volatilityAt(-0.2, delta_tday_put, theovol_tday)] as const,
      // The strikes of some months do not reach so far.
      [shown('20C'), volatilityAt(0.2, delta_tday_call, theovol_tday)] as const,
    ].filter(([, inSmile]) => !Number.isNaN(inSmile));
  });
  expect(compared.length).toBeGreaterThan(4);
  // The smile bends a little between two strikes.
  for (const [inCloud, inSmile] of compared) expect(Math.abs(inCloud - inSmile)).toBeLessThan(0.15);
});
