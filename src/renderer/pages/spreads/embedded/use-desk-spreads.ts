import { spreadsApi } from '@/http/spreads/spreads-api';
import { isSameExpiryMonth } from '@/shared-core/instruments/expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import {
  deskSpreadContainsMonth,
  deskSpreadPair,
  deskSpreadProduct,
  isDeskContract,
} from '../../../shared/spread-matrix/rules/desk-spreads';
import { useSpreadPolling } from '../../../shared/spread-matrix/use-spread-polling';

export type SpreadKind = 'calendar' | 'intercommodity';

/** What the page around shows. */
export interface DeskContext {
  profile: ProductProfile;
  /** YYYYMM */
  expiration: string;
}

interface Options extends DeskContext {
  kind: SpreadKind;
  /** Only spreads with a leg in the page's month. */
  monthOnly: boolean;
  active: boolean;
}

/** The spreads in which a product takes part. */
export function useDeskSpreads({ profile, expiration, kind, monthOnly, active }: Options) {
  const isCalendar = kind === 'calendar';
  const products = useSpreadPolling('desk:products', spreadsApi.calendarProducts, active && isCalendar);
  const product = deskSpreadProduct(products.data?.items ?? [], profile);
  const productId = product?.id ?? '';
  const board = useSpreadPolling(
    product && `desk:board:${productId}`,
    (signal) => spreadsApi.calendarBoard(productId, false, signal),
    active && isCalendar,
  );
  const cross = useSpreadPolling(
    'desk:intercommodity',
    spreadsApi.intercommodityCloud,
    active && !isCalendar,
  );

  const isNear = (code: string | null) => isDeskContract(code, profile, expiration);
  const calendarRows = (board.data?.items ?? [])
    .filter((row) => !monthOnly || deskSpreadContainsMonth(row, profile, expiration))
    .sort((a, b) => Number(isNear(b.near_contract)) - Number(isNear(a.near_contract)))
    .map((row) => ({ ...row, id: row.family_id, legs: [row.near_contract, row.far_contract] }));
  const pairs = new Set(
    cross.data?.pairs.filter((pair) => deskSpreadPair(pair, profile)).map((pair) => pair.id),
  );
  const crossRows = (cross.data?.items ?? [])
    .filter((row) => pairs.has(row.pair_id))
    .filter((row) => !monthOnly || isSameExpiryMonth(row.actual_delivery_month, expiration))
    .map((row) => ({ ...row, legs: [row.a_contract, row.b_contract] }));

  const main = isCalendar ? board : cross;
  return {
    rows: isCalendar ? calendarRows : crossRows,
    error: (isCalendar && products.error) || main.error,
    loading: isCalendar ? products.loading || board.loading : cross.loading,
    hasProduct: !isCalendar || product !== undefined,
    message: main.data?.meta.live?.message ?? '',
    retry: () => {
      products.retry();
      board.retry();
      cross.retry();
    },
  };
}

interface DeskRow {
  family_id: string;
  selected_year: number | null;
}

/** The history of the row that is looked at. */
export function useRowDetail(kind: SpreadKind, row: DeskRow | undefined, active: boolean) {
  const { family_id: family = '', selected_year: year } = row ?? {};
  const keyOf = (own: SpreadKind, name: string) => (row && kind === own ? `${name}:${family}:${year}` : null);
  const calendar = useSpreadPolling(
    keyOf('calendar', 'desk:calendar'),
    (signal) => spreadsApi.calendarDetail(family, year, signal),
    active,
  );
  const cross = useSpreadPolling(
    keyOf('intercommodity', 'desk:cross'),
    (signal) => spreadsApi.intercommodityDetail(family, year, signal),
    active,
  );
  return {
    calendar: calendar.data,
    cross: cross.data,
    error: calendar.error || cross.error,
    retry: () => {
      calendar.retry();
      cross.retry();
    },
  };
}
