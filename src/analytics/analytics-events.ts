/** Every usage event by group. The window's event channel lets no other name through. */
export const ANALYTICS_EVENTS = {
  engagement: {
    DAILY_ACTIVE: 'daily_active',
    PAGE_DAILY_ACTIVE: 'page_daily_active',
    PAGE_DAILY_DWELL: 'page_daily_dwell',
  },
  growth: {
    SIGNUP_COMPLETED: 'signup_completed',
    TARVIK_DOWNLOAD_CLICKED: 'tarvik_download_clicked',
    TARVIK_UPDATE_DOWNLOADED: 'tarvik_update_downloaded',
  },
  tarvikCore: {
    LOGIN_SUCCEEDED: 'tarvik_login_succeeded',
    CTP_LOGIN_SUCCEEDED: 'tarvik_ctp_login_succeeded',
    ORDER_SUBMIT_SUCCEEDED: 'tarvik_order_submit_succeeded',
  },
  gex: {
    PAGE_VIEWED: 'gex_page_viewed',
    OI_PAGE_VIEWED: 'gex_oi_page_viewed',
    DEVLENS_PAGE_VIEWED: 'gex_devlens_page_viewed',
    TIME_VALUE_PAGE_VIEWED: 'gex_time_value_page_viewed',
    SPREADS_PAGE_VIEWED: 'gex_spreads_page_viewed',
    ACTIVATED: 'gex_activated',
    OI_ACTIVATED: 'gex_oi_activated',
    DEVLENS_ACTIVATED: 'gex_devlens_activated',
    TIME_VALUE_ACTIVATED: 'gex_time_value_activated',
    SPREADS_ACTIVATED: 'gex_spreads_activated',
    CLOUD_PAGE_VIEWED: 'gex_cloud_page_viewed',
    CLOUD_ACTIVATED: 'gex_cloud_activated',
    STRUCTURE_PAGE_VIEWED: 'gex_structure_page_viewed',
    STRUCTURE_ACTIVATED: 'gex_structure_activated',
  },
  share: {
    PANEL_OPENED: 'share_panel_opened',
    LINK_COPIED: 'share_link_copied',
    IMAGE_COPIED: 'share_image_copied',
    IMAGE_DOWNLOADED: 'share_image_downloaded',
  },
  publicApi: {
    LANDING_VIEWED: 'public_api_landing_viewed',
    LANDING_CTA_CLICKED: 'public_api_landing_cta_clicked',
    DOCS_VIEWED: 'public_api_docs_viewed',
    CONSOLE_VIEWED: 'public_api_console_viewed',
    KEY_GENERATE_SUCCEEDED: 'public_api_key_generate_succeeded',
    KEY_GENERATE_FAILED: 'public_api_key_generate_failed',
    TRYIT_FILL_KEY_CLICKED: 'public_api_tryit_fill_key_clicked',
    TRYIT_REQUEST_SUCCEEDED: 'public_api_tryit_request_succeeded',
    TRYIT_REQUEST_FAILED: 'public_api_tryit_request_failed',
    ACTIVATED: 'public_api_activated',
  },
  catChase: { ACTIVATED: 'cat_chase_activated' },
} as const;

type Values<T> = T[keyof T];
type Groups = typeof ANALYTICS_EVENTS;
export type AnalyticsEventName = { [G in keyof Groups]: Values<Groups[G]> }[keyof Groups];

export const ANALYTICS_EVENT_NAME_SET: ReadonlySet<string> = new Set(
  Object.values(ANALYTICS_EVENTS).flatMap((group) => Object.values(group)),
);

export const isAnalyticsEventName = (name: unknown): name is AnalyticsEventName =>
  typeof name === 'string' && ANALYTICS_EVENT_NAME_SET.has(name);
