import type { ResearchPage } from '@/http/client/business-contract';
import { formatTime, MINUTE_MS, parseTime } from '@/shared-core/clock';
import { ServiceFailure } from '../failure';
import { type Look, listDomestic, type MarketView } from '../market-view';

/** So long a reader may take for all pages of a snapshot. */
const LIFETIME_MS = 10 * MINUTE_MS;
const ID_FORMAT = 'YYYYMMDDHHmm';

export interface Snapshot {
  id: string;
  view: MarketView;
}

/** The last full minute in which anything was traded: while the market is closed, snapshots stand still. */
function latestMinute(view: MarketView): number {
  const times = listDomestic(view).map((product) => view.market.momentAt(view.at, product).time);
  return Math.floor(Math.max(...times) / MINUTE_MS) * MINUTE_MS;
}

/**
 * The market at a full minute. Every minute is a snapshot; whoever names the one from which the first page came gets
 * the others from it as well.
 */
export function readSnapshot(look: Look, query: URLSearchParams): Snapshot {
  const view = look();
  const latest = latestMinute(view);
  const id = query.get('expected_snapshot_id') || formatTime(latest, ID_FORMAT);
  const time = parseTime(id.replace(/^(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)$/, '$1-$2-$3 $4:$5'));
  if (time === null || time > latest || time < latest - LIFETIME_MS) {
    throw new ServiceFailure(409, '行情快照已更新，请刷新', { code: 'SNAPSHOT_EXPIRED' });
  }
  return { id, view: { market: view.market, at: time } };
}

const LARGEST_PAGE = 500;

export function pageOf<T>(
  rows: readonly T[],
  query: URLSearchParams,
): Pick<ResearchPage<T>, 'data' | 'pagination'> {
  const offset = Math.max(0, Number(query.get('offset')) || 0);
  const limit = Math.min(LARGEST_PAGE, Number(query.get('limit')) || LARGEST_PAGE);
  const next = offset + limit;
  const hasMore = next < rows.length;
  return {
    data: rows.slice(offset, next),
    pagination: { has_more: hasMore, next_offset: hasMore ? next : null },
  };
}
