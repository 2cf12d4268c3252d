/*
 * Creates the hook for this overview's settings, under its own name.
 */
import { createOverviewSettings } from '../../../shared/market-parts/overview/overview-settings';

export const useVolatilityOverviewSettings = createOverviewSettings(
  'quorvane-tarvik-volatility-overview-settings',
);
