/*
 * Gives a test file its own running service and hands back readers for last prices and option
 * chains. Hooks start the service before the tests and tear it down after them. In between, global
 * `fetch` is redirected, so code under test that asks for relative paths reaches this service. The
 * readers use the client that the hook creates, so they work only inside tests, not while the file
 * is being collected.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, vi } from 'vitest';
import { mapOptionQuoteDtoToQuoteData } from '@/shared-core/quotes/quote-data';
import type { MarketDataDto, SeriesDto } from '@/strategy-core/instruments/market-data';
import { type LocalService, startLocalService } from '../local-service';
import { ServiceClient } from './service-client';

/** For tests: market research is read from a service of their own, whose market stands still at `now`. */
export function serveResearch(now: () => number) {
  let dataFolder: string;
  let service: LocalService;
  let client: ServiceClient;

  beforeAll(async () => {
    dataFolder = mkdtempSync(join(tmpdir(), 'research-'));
    service = await startLocalService({ dataFolder, now, deliverSms: () => {} });
    client = new ServiceClient(service);
    // Kept before the spy is set; calling `globalThis.fetch` inside the mock would call the mock
    // again without end.
    const realFetch = globalThis.fetch;
    // Relative paths resolve against the service; absolute addresses, such as those of
    // `ServiceClient`, pass unchanged.
    vi.spyOn(globalThis, 'fetch').mockImplementation((path, init) =>
      realFetch(new URL(String(path), service.webOrigin), init),
    );
  });
  afterAll(async () => {
    vi.restoreAllMocks();
    await service.close();
    rmSync(dataFolder, { recursive: true });
  });

  const call = async (path: string) => (await client.call('GET', path)).result;
  return {
    lastPrice: async (code: string): Promise<number> => (await call(`last-bar/${code}`)).close,
    /** A month (YYMM) as the option chain shows it. */
    async chain(product: string, month: string) {
      // Month "2604" asks for `exps=202604`.
      const { context }: MarketDataDto = await call(`dto/${product}?exps=20${month}`);
      const [series] = Object.values(context.i.c ?? {}).flat() as SeriesDto[];
      const { s: strikes, pf, x: multiplier = Number.NaN } = series!;
      // Each strike counts twice, as call and put: 12 strikes give a size of 24.
      return {
        size: 2 * Object.keys(strikes).length,
        tick: pf.increment ?? Number.NaN,
        multiplier,
        quote: (strike: number, right: 'C' | 'P') =>
          mapOptionQuoteDtoToQuoteData(strikes[strike]?.[right === 'C' ? 'c' : 'p'])!,
      };
    },
  };
}
