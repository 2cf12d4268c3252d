import { ANALYTICS_EVENTS } from '@/analytics/analytics-events';
import { dispatchAnalyticsEvent } from '@/analytics/product-events';
import { claimSessionFlag } from '@/analytics/session-flag';

const { ACTIVATED } = ANALYTICS_EVENTS.publicApi;

/** Reports the first thing that a user did with the public data API in this window. */
export function maybeTrackPublicApiActivated(via: 'key_generate' | 'tryit_request'): void {
  if (claimSessionFlag(ACTIVATED)) dispatchAnalyticsEvent(ACTIVATED, { via });
}
