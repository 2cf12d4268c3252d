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
): TermStructureBundle {
  const terms = [
    buildFutureTermData(futureData),
    buildVolatilityTermData(volatilityData, 'atmvol'),
    buildVolatilityTermData(volatilityData, 'rho'),
  ] as const;
  return { termTables: buildTermTables(...terms), termCharts: buildTermCharts(...terms, activeExpiry) };
}
