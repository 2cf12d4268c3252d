/*
 * Compares the paths that the contracts name with those that the service registers, and fails with
 * the ones nobody answers. The check goes one way and looks at paths alone: a route beyond the
 * contracts passes, and so does a path registered under another HTTP method. Routes are only built
 * here, their handlers do not run.
 */
import { expect, it } from 'vitest';
import { ACCOUNT_PATHS, INVITATION_PATHS } from '@/http/account/account-contract';
import { CHART_PATHS } from '@/http/charts/charts-contract';
import { DEVIATION_PATHS } from '@/http/deviations/deviations-contract';
import { FLOW_PATHS } from '@/http/flow/flow-contract';
import { GAMMA_PATHS } from '@/http/gamma/gamma-contract';
import { HOST_PATHS } from '@/http/host/host-contract';
import { MARKET_PATHS } from '@/http/market/market-contract';
import { PANORAMA_PATHS } from '@/http/panorama/panorama-contract';
import { CONSOLE_PATHS } from '@/http/public-api/public-api-contract';
import { REFERENCE_PATHS } from '@/http/reference/reference-contract';
import { SEAT_PATHS } from '@/http/seats/seats-contract';
import { SPREAD_DETAIL_PATHS, SPREAD_DETAILS, SPREAD_PATHS } from '@/http/spreads/spreads-contract';
import { TIME_VALUE_PATHS } from '@/http/time-value/time-value-contract';
import { TRADE_PATHS } from '@/http/trades/trades-contract';
import { VOLATILITY_PATHS } from '@/http/volatility/volatility-contract';
import { WATCHLIST_PATHS } from '@/http/watchlist/watchlist-contract';
import { WORKSPACE_PATHS } from '@/http/workspace/workspace-contract';
import { createBusinessRoutes, createRoutes, type RouteDependencies } from './routes';

it('answers every path that the terminal may ask for', () => {
  // Building the routes asks for stores by kind, so an empty object for each is enough here.
  const belongings = { kind: () => ({}) };
  const routes = createRoutes({ belongings } as unknown as RouteDependencies);
  // The callback fails the test if it is called while the routes are being built.
  const answered = new Set([...routes, ...createBusinessRoutes(() => expect.fail())].map(({ path }) => path));
  // The empty text keeps the bare path in the list beside the ones below it.
  const details = Object.values(SPREAD_DETAIL_PATHS).flatMap((path) =>
    ['', ...Object.values(SPREAD_DETAILS)].map((below) => path + below),
  );
  const agreed = [
    ...[ACCOUNT_PATHS, INVITATION_PATHS, HOST_PATHS, REFERENCE_PATHS, WATCHLIST_PATHS, WORKSPACE_PATHS],
    ...[MARKET_PATHS, CHART_PATHS, VOLATILITY_PATHS, FLOW_PATHS, SEAT_PATHS, TRADE_PATHS],
    ...[GAMMA_PATHS, PANORAMA_PATHS, TIME_VALUE_PATHS, DEVIATION_PATHS, SPREAD_PATHS, CONSOLE_PATHS],
  ].flatMap((paths) => Object.values(paths));
  expect([...agreed, ...details].filter((path) => !answered.has(path))).toEqual([]);
});
