import { createOverviewSettings } from '../../../shared/market-parts/overview/overview-settings';

export const useFutureTermStructureSettings = createOverviewSettings(
  'quorvane-tarvik-future-term-structure-settings',
);
