/*
 * Checks the surface against the smile cards, end to end. A local service on a temporary folder
 * answers for each product; the cards are made from that answer, and the surface from those same
 * cards. Any difference at a card's forward therefore comes from building or sampling the surface.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type LocalService, startLocalService } from '@/local-market/service/local-service';
import { ServiceClient } from '@/local-market/service/testing/service-client';
import { parseDateTime } from '@/shared-core/clock';
import { readVolatilityData } from '../../../../shared/market-parts/smile/read-expiry-data';
import { createVolatilityCharts } from '../../../../shared/market-parts/smile/smile-charts';
import { buildSurfaceModel } from './surface-model';
import { sampleSmoothVol } from './surface-sampling';

/**
 * The service gets this as its clock, so the days to expiry do not depend on when the test runs.
 */
const MORNING = parseDateTime('2026-03-18T10:48:23');

let dataFolder: string;
let service: LocalService;

beforeAll(async () => {
  dataFolder = mkdtempSync(join(tmpdir(), 'surface-'));
  service = await startLocalService({ dataFolder, now: () => MORNING, deliverSms: () => {} });
});
afterAll(async () => {
  // The service is closed before its data folder is deleted.
  await service.close();
  rmSync(dataFolder, { recursive: true });
});

it.each(['M', 'AU', 'CU', 'I', 'IF'])(
  'the surface of %s has the volatility of every smile card at its forward',
  async (product) => {
    const { result } = await new ServiceClient(service).call('GET', `volatility-surface/${product}`);
    const cards = createVolatilityCharts(readVolatilityData(result), { chartType: 'simple' });
    const { smoothGrid } = buildSurfaceModel(cards);
    // In its last days a smile bends more between two strikes than any curve through them.
    const fitted = cards.filter(
      ({ underlying, atmvol_tday, daysToExpiry }) => underlying && atmvol_tday && daysToExpiry > 7,
    );
    // Without this the loop below could run over nothing and the test would still pass.
    expect(fitted.length).toBeGreaterThan(1);
    for (const { currentExpiry, underlying, atmvol_tday, daysToExpiry } of fitted) {
      const shown = sampleSmoothVol(smoothGrid!, Number(underlying), daysToExpiry);
      expect(Math.abs(shown - Number(atmvol_tday)), currentExpiry).toBeLessThan(0.01);
    }
  },
);
