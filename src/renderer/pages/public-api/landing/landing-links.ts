import { ANALYTICS_EVENTS } from '@/analytics/analytics-events';
import { dispatchAnalyticsEvent } from '@/analytics/product-events';
import docsPage from '../public-api-docs.page';

/** A page of the documentation, by its token. */
export const docsHref = (token: string): string => `${docsPage.path}?nav=${encodeURIComponent(token)}`;

/** Reports what a visitor of the landing page was moved by. */
export const reportCta = (via: string): void =>
  dispatchAnalyticsEvent(ANALYTICS_EVENTS.publicApi.LANDING_CTA_CLICKED, { via });
