/*
 * Serves a signed-in user's watchlist: read, add, rename, remove and reorder. The group id must
 * equal the user's id, which the changing routes check before they touch the list. Items are told
 * apart by symbol, which stays unique within a list because adding returns the known item and
 * renaming refuses a taken symbol. `addToWatchlist` stands outside the routes and needs no more of
 * a user than the id.
 */
import { z } from 'zod';
import {
  WATCHLIST_PATHS,
  type WatchlistItem,
  type WatchlistSnapshot,
} from '@/http/watchlist/watchlist-contract';
import { formatTime } from '@/shared-core/clock';
import type { User } from '../account/account-book';
import { ServiceFailure } from '../failure';
import { personal, type Route } from '../route';
import type { Belonging } from './belongings';

/**
 * Trimmed before the length is checked, so blanks alone are refused and ' M ' is compared as 'M'.
 */
const text = z.string().trim().min(1);
const groupId = z.number();

const newWatchlistItem = z.object({
  symbol: text,
  name: text,
  sector: z.string().default(''),
  exchange: z.string().default(''),
});

export type NewWatchlistItem = z.output<typeof newWatchlistItem>;

/** Every user has one group, which bears the user's number. */
function checkGroup(user: User, id: number): void {
  if (id !== user.id) throw new ServiceFailure(404, '没有该自选分组');
}

/** Adds an item at the end; one that is there already stays as it is. */
export function addToWatchlist(
  watchlist: Belonging<WatchlistItem>,
  user: Pick<User, 'id'>,
  item: NewWatchlistItem,
): WatchlistItem {
  const items = watchlist.of(user);
  const known = items.find(({ symbol }) => symbol === item.symbol);
  // The known item comes back with its old name and place, so the caller gets a valid id either
  // way.
  if (known) return known;
  const now = formatTime(Date.now());
  // Ids and places go one past the highest in this list: ids 1 and 4 give 5, places 0 and 3 give
  // 4. The 0 and -1 start an empty list at id 1 and place 0; without them `Math.max` would give
  // -Infinity. Ids are unique within one user's list, not across users.
  const added: WatchlistItem = {
    ...item,
    id: Math.max(0, ...items.map(({ id }) => id)) + 1,
    group_id: user.id,
    sort_order: Math.max(-1, ...items.map(({ sort_order }) => sort_order)) + 1,
    created_at: now,
    updated_at: now,
  };
  watchlist.put(user, [...items, added]);
  return added;
}

/** The contracts that a user keeps an eye on. */
export function watchlistRoutes(watchlist: Belonging<WatchlistItem>): Route[] {
  const requireItem = (user: User, symbol: string): WatchlistItem => {
    const item = watchlist.of(user).find((candidate) => candidate.symbol === symbol);
    if (!item) throw new ServiceFailure(404, `自选中没有 ${symbol}`);
    return item;
  };
  // Maps over the whole list and saves it in one go; `change` must return the items it doesn't
  // mean as they are.
  const replace = (user: User, change: (item: WatchlistItem) => WatchlistItem) =>
    watchlist.put(user, watchlist.of(user).map(change));

  return [
    personal('GET', WATCHLIST_PATHS.watchlist, ({ user }): WatchlistSnapshot => {
      // Copied first, because `sort` works in place and would reorder the list that `of` handed
      // out.
      const items = [...watchlist.of(user)].sort((a, b) => a.sort_order - b.sort_order);
      return { group: { id: user.id }, items };
    }),
    personal(
      'POST',
      WATCHLIST_PATHS.items,
      ({ user, body }) => {
        checkGroup(user, body.groupId);
        return { itemId: addToWatchlist(watchlist, user, body.item).id };
      },
      { body: z.object({ groupId, item: newWatchlistItem }) },
    ),
    personal(
      'DELETE',
      WATCHLIST_PATHS.items,
      ({ user, body }) => {
        checkGroup(user, body.groupId);
        const removed = requireItem(user, body.symbol);
        watchlist.put(
          user,
          watchlist.of(user).filter((item) => item !== removed),
        );
      },
      { body: z.object({ groupId, symbol: text }) },
    ),
    personal(
      'PUT',
      WATCHLIST_PATHS.items,
      ({ user, body: { updates, symbol, ...body } }) => {
        checkGroup(user, body.groupId);
        const changed = requireItem(user, symbol);
        // The item itself is left out, so sending its present symbol again is no conflict. Without
        // a new symbol nothing matches, as stored symbols are texts and never undefined.
        const isTaken = watchlist.of(user).some((item) => item !== changed && item.symbol === updates.symbol);
        if (isTaken) throw new ServiceFailure(409, `自选中已有 ${updates.symbol}`);
        // Just the symbol and name can change; id, place and creation time stay. The time of the
        // update is set after the spread.
        replace(user, (item) =>
          item === changed ? { ...item, ...updates, updated_at: formatTime(Date.now()) } : item,
        );
      },
      {
        body: z.object({
          groupId,
          symbol: text,
          updates: z.object({ symbol: text.optional(), name: text.optional() }),
        }),
      },
    ),
    personal(
      'PUT',
      WATCHLIST_PATHS.order,
      ({ user, body }) => {
        checkGroup(user, body.groupId);
        // Goes by id, not by symbol. Items that aren't named keep their place, and `updated_at`
        // isn't touched, since a new order doesn't change the item itself.
        const places = new Map(body.updates.map(({ id, sort_order }) => [id, sort_order]));
        replace(user, (item) => ({ ...item, sort_order: places.get(item.id) ?? item.sort_order }));
      },
      { body: z.object({ groupId, updates: z.array(z.object({ id: z.number(), sort_order: z.number() })) }) },
    ),
  ];
}
