/** Every usage event by group. The window's event channel lets no other name through. */
export const ANALYTICS_EVENTS = {
  engagement: {
    dailyActive: 'daily_active',
    pageDailyActive: 'page_daily_active',
    pageDailyDwell: 'page_daily_dwell',
  },
  growth: {
    signupCompleted: 'signup_completed',
    downloadClicked: 'tarvik_download_clicked',
    updateDownloaded: 'tarvik_update_downloaded',
  },
  tarvikCore: {
    loginSucceeded: 'tarvik_login_succeeded',
    ctpLoginSucceeded: 'tarvik_ctp_login_succeeded',
    orderSubmitSucceeded: 'tarvik_order_submit_succeeded',
  },
  gex: {
    pageViewed: 'gex_page_viewed',
    oiPageViewed: 'gex_oi_page_viewed',
    devlensPageViewed: 'gex_devlens_page_viewed',
    timeValuePageViewed: 'gex_time_value_page_viewed',
    spreadsPageViewed: 'gex_spreads_page_viewed',
    activated: 'gex_activated',
    oiActivated: 'gex_oi_activated',
    devlensActivated: 'gex_devlens_activated',
    timeValueActivated: 'gex_time_value_activated',
    spreadsActivated: 'gex_spreads_activated',
    cloudPageViewed: 'gex_cloud_page_viewed',
    cloudActivated: 'gex_cloud_activated',
    structurePageViewed: 'gex_structure_page_viewed',
    structureActivated: 'gex_structure_activated',
  },
  share: {
    panelOpened: 'share_panel_opened',
    linkCopied: 'share_link_copied',
    imageCopied: 'share_image_copied',
    imageDownloaded: 'share_image_downloaded',
  },
  publicApi: {
    landingViewed: 'public_api_landing_viewed',
    landingCtaClicked: 'public_api_landing_cta_clicked',
    docsViewed: 'public_api_docs_viewed',
    consoleViewed: 'public_api_console_viewed',
    keyGenerateSucceeded: 'public_api_key_generate_succeeded',
    keyGenerateFailed: 'public_api_key_generate_failed',
    tryitFillKeyClicked: 'public_api_tryit_fill_key_clicked',
    tryitRequestSucceeded: 'public_api_tryit_request_succeeded',
    tryitRequestFailed: 'public_api_tryit_request_failed',
    activated: 'public_api_activated',
  },
  catChase: { activated: 'cat_chase_activated' },
} as const;

type Values<T> = T[keyof T];
type Groups = typeof ANALYTICS_EVENTS;
export type AnalyticsEventName = { [G in keyof Groups]: Values<Groups[G]> }[keyof Groups];

export const ANALYTICS_EVENT_NAME_SET: ReadonlySet<string> = new Set(
  Object.values(ANALYTICS_EVENTS).flatMap((group) => Object.values(group)),
);

export const isAnalyticsEventName = (name: unknown): name is AnalyticsEventName =>
  typeof name === 'string' && ANALYTICS_EVENT_NAME_SET.has(name);
