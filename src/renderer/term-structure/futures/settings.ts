import { createOverviewSettings } from '../../market-parts/overview/overview-settings';

export const useFutureTermStructureSettings = createOverviewSettings(
  'quorvane-tarvik-future-term-structure-settings',
);
