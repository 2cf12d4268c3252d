/*
 * Serves the tabs of a signed-in user: list, create, replace, delete and reorder. A user's layouts
 * are kept as one list, so a change builds a new list and hands it to `store`, which saves it and
 * then announces it. Lookups go through `requireLayout`, which searches the user's own list, so
 * the id of somebody else's layout ends in 404.
 */
import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import { type LayoutRecord, WORKSPACE_PATHS } from '@/http/workspace/workspace-contract';
import type { User } from '../account/account-book';
import { ServiceFailure } from '../failure';
import { personal, type Route, type SignedInCall } from '../route';
import type { Belonging } from './belongings';

/** Widgets are the client's business: whatever it sends is kept and returned. */
export const layoutContent = z.looseObject({
  name: z.string(),
  icon: z.string().default('LAYOUT'),
  version: z.string().default('1.0.0'),
  activeHotkeysWidgetId: z.string().default(''),
  widgets: z.array(z.unknown()),
});

/**
 * Loose like its base: fields that aren't named here pass through and are kept.
 */
const layoutBody = layoutContent.extend({ sort: z.number().int() });

export type Layout = LayoutRecord;

/** Tells a user's other devices that the layouts changed. */
export type AnnounceLayouts = (userId: number, sourceClientId: string) => void;

/** The tabs of a user's workspace. */
export function layoutRoutes(layouts: Belonging<Layout>, announce: AnnounceLayouts): Route[] {
  // All four changing routes end here. Saving comes first, so that a device which asks again on
  // the announcement finds the new list.
  const store = ({ user, clientId }: Pick<SignedInCall, 'user' | 'clientId'>, items: readonly Layout[]) => {
    layouts.put(user, items);
    announce(user.id, clientId);
  };
  const requireLayout = (user: User, id = ''): Layout => {
    const layout = layouts.of(user).find((candidate) => candidate.id === id);
    if (!layout) throw new ServiceFailure(404, '没有该布局');
    return layout;
  };

  return [
    personal('GET', WORKSPACE_PATHS.layouts, ({ user }) =>
      [...layouts.of(user)].sort((a, b) => a.sort - b.sort),
    ),
    personal(
      'POST',
      WORKSPACE_PATHS.layouts,
      ({ body, ...call }) => {
        // The id comes last because the loose body may bring an `id` of its own, which must not
        // win.
        const layout = { ...body, id: randomUUID() };
        store(call, [...layouts.of(call.user), layout]);
        return layout;
      },
      { body: layoutBody },
    ),
    personal(
      'PUT',
      WORKSPACE_PATHS.layout,
      ({ body, params, ...call }) => {
        const known = requireLayout(call.user, params.id);
        // Known fields that the body lacks survive, except those with a default: a body without
        // `icon` sets it back to 'LAYOUT'. The id can't be changed.
        const layout = { ...known, ...body, id: known.id };
        // Found again by reference, so both calls of `of` must give the same objects; with copies
        // nothing would be replaced.
        store(
          call,
          layouts.of(call.user).map((item) => (item === known ? layout : item)),
        );
        return layout;
      },
      { body: layoutBody },
    ),
    personal('DELETE', WORKSPACE_PATHS.layout, ({ params, ...call }) => {
      const removed = requireLayout(call.user, params.id);
      store(
        call,
        layouts.of(call.user).filter((item) => item !== removed),
      );
    }),
    personal(
      'PUT',
      WORKSPACE_PATHS.layoutsSort,
      ({ body, ...call }) => {
        // Layouts that aren't named keep their place, and unknown ids have no effect. With A at 0
        // and B at 1, an order of A to 2 puts B first. If an id comes twice, the last one counts.
        const places = new Map(body.orders.map(({ id, sort }) => [id, sort]));
        store(
          call,
          layouts.of(call.user).map((item) => ({ ...item, sort: places.get(item.id) ?? item.sort })),
        );
      },
      { body: z.object({ orders: z.array(z.object({ id: z.string(), sort: z.number().int() })) }) },
    ),
  ];
}
