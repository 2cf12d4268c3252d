/*
 * Serves prices and open interest of all domestic futures for the running trading day, once with
 * all frames and once with only the newest. Both routes read from one `PanoramaFrames`, so a
 * completed frame stored for one serves the other. The version is worked out at once, the frames
 * only in the function handed to `Versioned`.
 */
import { type OiBundle, PANORAMA_PATHS } from '@/http/panorama/panorama-contract';
import { SECOND_MS } from '@/shared-core/clock';
import { type Look, listDomestic } from '../market-view';
import { dateText } from '../times';
import { type BusinessRoute, research, Versioned } from './business-api';
import { PanoramaFrames, sectorsOf } from './panorama-frames';
import { sectorNameOf } from './sector-names';

/** The newest frames, with some in reserve for readers who missed a few. */
const LATEST = 3;
const VERSION_SECONDS = 10;

/** Prices and open interest of all futures through the day. */
export function panoramaRoutes(look: Look): BusinessRoute[] {
  const frames = new PanoramaFrames();
  const bundle = (path: string, count: number) =>
    research(path, () => {
      const view = look();
      const { market, at } = view;
      const products = listDomestic(view);
      const day = market.tradingDayAt(at);
      const time = Math.max(...products.map((product) => market.momentAt(at, product).time));
      // The version changes with the day or every ten seconds of market time: seconds 100 to 109
      // give 10, second 110 gives 11.
      const version = `${day}-${Math.floor(time / SECOND_MS / VERSION_SECONDS)}`;
      return new Versioned(
        version,
        async (): Promise<OiBundle> => ({
          trading_day: dateText(day),
          symbols: products.map(({ code }) => code),
          names_cn: products.map(({ name }) => name),
          sectors: products.map(sectorNameOf),
          price_unit: products.map(({ unit }) => unit),
          sector_names: sectorsOf(products),
          frames: (await frames.read(view, products, day)).slice(-count),
        }),
      );
    });
  // `slice(-Infinity)` keeps the whole day, `slice(-3)` the last three frames.
  return [bundle(PANORAMA_PATHS.day, Number.POSITIVE_INFINITY), bundle(PANORAMA_PATHS.latest, LATEST)];
}
