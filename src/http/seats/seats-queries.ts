import { queryOptions } from '@tanstack/react-query';
import { MINUTE_MS } from '@/shared-core/clock';
import { isRecord } from '@/shared-core/records';
import { http } from '../client/api-client';
import { readProducts, readRankings } from './read-seats';
import {
  type PositionDetailsReply,
  type PositionRankDetails,
  type PositionRankProductList,
  SEAT_PATHS,
} from './seats-contract';

/** The exchanges publish once a day, at no fixed time. */
const SEATS_STALE_TIME = 5 * MINUTE_MS;

export interface FuturePositionDetailsParams {
  product: string;
  code: string;
  /** YYYY-MM-DD */
  day: string;
}

interface OptionPositionDetailsParams extends FuturePositionDetailsParams {
  /** Calls or puts. */
  direction: 'C' | 'P';
}

const products = (kind: string, path: string) =>
  queryOptions({
    queryKey: ['flow', kind, 'products'],
    queryFn: async ({ signal }) => {
      const reply = await http<PositionRankProductList>({ path, signal });
      return { ...reply, products: readProducts(reply.products) };
    },
    retry: false,
    staleTime: SEATS_STALE_TIME,
    // It names the newest day, which whoever stays on the rankings must get to see.
    refetchInterval: SEATS_STALE_TIME,
  });

function readDetails({ data }: PositionDetailsReply): PositionRankDetails {
  if (!isRecord(data)) throw new TypeError('Invalid seat ranking: data are required');
  return readRankings(data);
}

const details = (kind: string, path: string, params: FuturePositionDetailsParams) =>
  queryOptions({
    queryKey: ['flow', kind, 'details', params],
    queryFn: ({ signal }) => http<PositionDetailsReply>({ path, params: { ...params }, signal }),
    select: readDetails,
    retry: false,
    staleTime: SEATS_STALE_TIME,
  });

export const seatQueries = {
  optionPositionProducts: () => products('option-position', SEAT_PATHS.optionProducts),
  optionPositionDetails: (params: OptionPositionDetailsParams) =>
    details('option-position', SEAT_PATHS.optionDetails, params),
  futurePositionProducts: () => products('future-position', SEAT_PATHS.futureProducts),
  futurePositionDetails: (params: FuturePositionDetailsParams) =>
    details('future-position', SEAT_PATHS.futureDetails, params),
};

/** What is shown before anything was picked; null when there is no ranking to show. */
export function getDefaultFuturePositionDetailsParams({
  products,
  last_trading_day: day,
}: PositionRankProductList): FuturePositionDetailsParams | null {
  const { product, codes = [] } = products.find((entry) => entry.product === 'IM') ?? products[0] ?? {};
  const [code] = codes;
  return product && code && day ? { product, code, day } : null;
}
