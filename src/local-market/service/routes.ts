/*
 * Assembles the service's route table by handing each family of routes just the collaborators it
 * needs. Market families receive `look` and take their view from it, while families about users'
 * own records receive a store picked by name from `belongings`. Nothing is answered here; the
 * result is a flat list of routes for a router to match. Research routes form a second list with a
 * type of their own and depend on `look` alone.
 */
import { DATA_SOURCES } from '@/http/live/live-contract';
import type { AccountBook } from './account/account-book';
import { accountRoutes } from './account/account-routes';
import type { AvatarFolder } from './account/avatar-folder';
import type { Verification } from './account/verification';
import type { BusinessRoute } from './business/business-api';
import { deviationRoutes } from './business/deviation-routes';
import { gammaRoutes } from './business/gamma-routes';
import { panoramaRoutes } from './business/panorama-routes';
import { spreadRoutes } from './business/spreads/spread-routes';
import { timeValueRoutes } from './business/time-value-routes';
import { chartRoutes } from './charts/chart-routes';
import { flowRoutes } from './flow/flow-routes';
import { positionRoutes } from './flow/position-routes';
import { hostRoutes } from './host/host-routes';
import type { LogFolder } from './host/log-folder';
import type { Look } from './market-view';
import { overviewRoutes } from './overview/overview-routes';
import type { Belongings } from './personal/belongings';
import { type AnnounceLayouts, type Layout, layoutRoutes } from './personal/layout-routes';
import { type Template, templateRoutes } from './personal/template-routes';
import { watchlistRoutes } from './personal/watchlist-routes';
import { describeConsole } from './public-api/console-docs';
import { consoleRoutes } from './public-api/console-routes';
import type { KeyRing } from './public-api/key-ring';
import type { ApiUsage } from './public-api/usage';
import { referenceRoutes } from './reference/reference-routes';
import type { Route } from './route';
import { tradeRoutes } from './trades/trade-routes';
import { volatilityRoutes } from './volatility/volatility-routes';

export interface RouteDependencies {
  /**
   * A function, not a view: handlers that call it per request get the market as it is then.
   */
  look: Look;
  accounts: AccountBook;
  verification: Verification;
  avatars: AvatarFolder;
  logs: LogFolder;
  belongings: Belongings;
  announceLayouts: AnnounceLayouts;
  keys: KeyRing;
  usage: ApiUsage;
}

/** All that the service answers, family by family. */
export function createRoutes(dependencies: RouteDependencies): Route[] {
  const { look, belongings, announceLayouts, keys, usage } = dependencies;
  // Shared by the layout and the template routes below, so both work on the same store of layouts.
  const layouts = belongings.kind<Layout>('layouts');
  // In `createRouter` the order of this list matters only between patterns with equally many
  // variable segments: its sort is stable, so the earlier one is tried first. The account family
  // gets the whole dependencies object plus the stream sources. The console family gets a
  // callback, so its description is made from a view taken when the callback runs, with the origin
  // passed to it.
  return [
    ...accountRoutes({ ...dependencies, streamSources: Object.values(DATA_SOURCES) }),
    ...referenceRoutes(look),
    ...overviewRoutes(look),
    ...chartRoutes(look),
    ...volatilityRoutes(look),
    ...flowRoutes(look, belongings.kind('flowFilters'), belongings.kind('flowColumns')),
    ...positionRoutes(look),
    ...tradeRoutes(look, belongings.kind('trades')),
    ...watchlistRoutes(belongings.kind('watchlist')),
    ...layoutRoutes(layouts, announceLayouts),
    ...templateRoutes(belongings.kind<Template>('templates'), layouts),
    ...hostRoutes(dependencies.logs),
    ...consoleRoutes(keys, usage, (origin) => describeConsole(look(), origin)),
  ];
}

/** Market research, which has an interface of its own. */
export const createBusinessRoutes = (look: Look): BusinessRoute[] => [
  ...spreadRoutes(look),
  ...timeValueRoutes(look),
  ...deviationRoutes(look),
  ...panoramaRoutes(look),
  ...gammaRoutes(look),
];
