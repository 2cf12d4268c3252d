import { useEffect, useRef } from 'react';
import { ANALYTICS_EVENTS, type AnalyticsEventName } from '@/analytics/analytics-events';
import type { EventProperties } from '@/analytics/product-analytics';
import { dispatchAnalyticsEvent } from '@/analytics/product-events';
import { claimSessionFlag } from '@/analytics/session-flag';
import { parseHostProductKey } from '@/shared-core/instruments/product-month';
import { useAuthStore } from './auth-store';

interface PageEvents {
  pageViewedEvent: AnalyticsEventName;
  activatedEvent: AnalyticsEventName;
  sessionKey: string;
}

/** What a research page tells of its use: that it was opened, and the first thing done on it in a window. */
export const createProductPageAnalytics = ({ pageViewedEvent, activatedEvent, sessionKey }: PageEvents) => ({
  trackPageViewed: () => dispatchAnalyticsEvent(pageViewedEvent),
  trackActivated(via: string, properties?: EventProperties) {
    if (!useAuthStore.getState().isAuthenticated || !claimSessionFlag(sessionKey)) return;
    dispatchAnalyticsEvent(activatedEvent, { via, ...properties });
  },
});

const eventsOf = (pageViewedEvent: AnalyticsEventName, activatedEvent: AnalyticsEventName) =>
  createProductPageAnalytics({ pageViewedEvent, activatedEvent, sessionKey: activatedEvent });

const { gex } = ANALYTICS_EVENTS;

export const { trackPageViewed: trackGexPageViewed, trackActivated: trackGexActivated } = eventsOf(
  gex.PAGE_VIEWED,
  gex.ACTIVATED,
);
export const { trackPageViewed: trackGexOiPageViewed, trackActivated: trackGexOiActivated } = eventsOf(
  gex.OI_PAGE_VIEWED,
  gex.OI_ACTIVATED,
);
export const { trackPageViewed: trackGexDevlensPageViewed, trackActivated: trackGexDevlensActivated } =
  eventsOf(gex.DEVLENS_PAGE_VIEWED, gex.DEVLENS_ACTIVATED);
export const { trackPageViewed: trackGexTimeValuePageViewed, trackActivated: trackGexTimeValueActivated } =
  eventsOf(gex.TIME_VALUE_PAGE_VIEWED, gex.TIME_VALUE_ACTIVATED);
export const { trackPageViewed: trackGexSpreadsPageViewed, trackActivated: trackGexSpreadsActivated } =
  eventsOf(gex.SPREADS_PAGE_VIEWED, gex.SPREADS_ACTIVATED);

/** Which product and month (M:202509) something was done with, where one is open. */
export function gexSymbolContext(hostProductKey: string | null | undefined): EventProperties {
  if (!hostProductKey) return {};
  const { productUnd, expiration } = parseHostProductKey(hostProductKey);
  return { product_und: productUnd, expiration };
}

/** Reports once that a signed-in user has opened the page. */
export function useProductPageViewed(trackPageViewed: () => void): void {
  const isReported = useRef(false);
  const isSignedIn = useAuthStore((state) => state.isAuthenticated);
  useEffect(() => {
    if (!isSignedIn || isReported.current) return;
    isReported.current = true;
    trackPageViewed();
  }, [isSignedIn, trackPageViewed]);
}
