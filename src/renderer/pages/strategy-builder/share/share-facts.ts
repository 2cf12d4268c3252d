import { normalizeSharePath } from '../../../shared/market-parts/share/share-url';
import type { SessionViewMode } from '../../../shared/payoff/sessions/session-types';
import type { ShareSnapshot } from '../session/share-snapshot';

/** What is counted of a shared strategy. */
export const shareFactsOf = ({ url, legs }: ShareSnapshot, viewMode: SessionViewMode) =>
  ({
    share_kind: 'strategy',
    source: 'strategy_share_button',
    path: normalizeSharePath(url),
    leg_count: legs.length,
    has_underlying: legs.some(({ remaining }) => remaining === undefined),
    view_mode: viewMode,
  }) as const;
