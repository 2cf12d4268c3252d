import { createOverviewSettings } from '../../../shared/market-parts/overview/overview-settings';

export const useVolatilityTermStructureSettings = createOverviewSettings(
  'quorvane-tarvik-volatility-term-structure-settings',
);
