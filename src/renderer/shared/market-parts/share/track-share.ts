import { ANALYTICS_EVENTS, type AnalyticsEventName } from '@/analytics/analytics-events';
import { dispatchAnalyticsEvent } from '@/analytics/product-events';
import { normalizeSharePath } from './share-url';

interface ShareFacts {
  readonly share_kind: 'strategy' | 'trade' | 'market' | 'volatility';
  readonly source: string;
  readonly path?: string;
  readonly has_share_invite?: boolean;
  readonly [detail: string]: unknown;
}

export type ShareOutcome = 'success' | 'failed';

const { PANEL_OPENED, LINK_COPIED, IMAGE_COPIED, IMAGE_DOWNLOADED } = ANALYTICS_EVENTS.share;

const track = (event: AnalyticsEventName, facts: ShareFacts, action?: string) =>
  dispatchAnalyticsEvent(event, {
    ...facts,
    path: facts.path ?? normalizeSharePath(window.location.pathname),
    ...(action && { share_action: action }),
  });

type SharedFacts = ShareFacts & { readonly outcome: ShareOutcome };

export const trackSharePanelOpened = (facts: ShareFacts) => track(PANEL_OPENED, facts);
export const trackShareLinkCopied = (facts: SharedFacts) => track(LINK_COPIED, facts, 'link');
export const trackShareImageCopied = (facts: SharedFacts) => track(IMAGE_COPIED, facts, 'image_copy');
export const trackShareImageDownloaded = (facts: SharedFacts) =>
  track(IMAGE_DOWNLOADED, facts, 'image_download');
