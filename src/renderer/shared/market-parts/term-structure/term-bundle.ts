import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import type { VolatilityData } from '../smile/expiry-data';
import type { FutureDataByExpiry } from './futures-data';
import { buildTermCharts, type TermCharts } from './term-charts';
import { buildFutureTermData, buildVolatilityTermData } from './term-data';
import { buildTermTables, type TermTables } from './term-tables';

/** A product's prices, volatilities at the money and skews by month: three tables and three charts. */
export interface TermStructureBundle {
  readonly termTables: TermTables;
  readonly termCharts: TermCharts;
}

export function buildTermStructureBundle(
  volatilityData: VolatilityData,
  futureData: FutureDataByExpiry,
  activeExpiry?: string,
  expirations?: readonly AvailableExpiration[],
): TermStructureBundle {
  const terms = [
    buildFutureTermData(futureData),
    buildVolatilityTermData(volatilityData, 'atmvol', expirations),
    buildVolatilityTermData(volatilityData, 'rho', expirations),
  ] as const;
  return { termTables: buildTermTables(...terms), termCharts: buildTermCharts(...terms, activeExpiry) };
}
