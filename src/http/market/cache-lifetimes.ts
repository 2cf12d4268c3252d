import { DAY_MS, HOUR_MS, MINUTE_MS, SECOND_MS } from '@/shared-core/clock';

export const CACHE_TTL = {
  STATIC: 7 * DAY_MS,
  SEMI_STATIC: DAY_MS,
  SHORT: HOUR_MS,
  /** Shorter than the 30-second refresh, so that every refresh reaches the service. */
  REALTIME: 25 * SECOND_MS,
} as const;

export const REALTIME_STALE_TIME = 25 * SECOND_MS;
export const REALTIME_REFETCH_INTERVAL = 30 * SECOND_MS;
export const LAST_BARS_STALE_TIME = 10 * SECOND_MS;
export const LAST_BAR_STALE_TIME = 10 * SECOND_MS;
export const PRICE_VOLATILITY_PREVIEW_STALE_TIME = 5 * MINUTE_MS;

/** Where views keep their settings in the browser's storage. */
export const CACHE_KEYS = {
  UI: {
    MARKET_COLUMN_SETTINGS: 'ui:market:column-settings',
    MARKET_MOBILE_COLUMN_SETTINGS: 'ui:market:mobile-column-settings',
    FILTER: {
      MARKET_PAGE_STATE: (pageKey: string) => `ui:filter:market-page-state:${pageKey}`,
      NIGHT_TRADING: 'ui:filter:night-trading',
      SHOW_OVERSEAS: 'ui:filter:show-overseas',
    },
  },
  OPTION_FLOW: { COLUMN_SETTINGS: 'option-flow:column-settings' },
} as const;
