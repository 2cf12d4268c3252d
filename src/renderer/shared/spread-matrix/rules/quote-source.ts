import type {
  LatestSpread,
  QuoteBasis,
  SpreadContract,
  SpreadQuoteStatus,
} from '@/http/spreads/spreads-contract';
import { quoteTime } from './spread-texts';

const quoteLabels: Readonly<Record<SpreadQuoteStatus, string>> = {
  same_minute: '观察分钟成交价',
  latest_available: '沿用最新价',
  previous_session: '沿用往日价',
  missing: '缺少合约价格',
  unknown: '来源时间待核对',
};

export const hasObservedQuote = (quote: LatestSpread): boolean =>
  quote.near_quote_basis === 'ctp_observed' || quote.far_quote_basis === 'ctp_observed';

export const quoteStatusLabel = (quote: LatestSpread): string | undefined =>
  hasObservedQuote(quote) ? '含观测报价' : quoteLabels[quote.quote_status ?? 'unknown'];

type Time = string | null | undefined;

/** Where a leg's price comes from: a trade, or what its order book showed. */
export interface LegSource {
  basis: QuoteBasis | null | undefined;
  /** Of the traded minute. */
  quoted: Time;
  observed: Time;
}

export const isObserved = ({ basis }: LegSource): boolean => basis === 'ctp_observed';

export const legTime = (source: LegSource): Time =>
  (isObserved(source) ? source.observed : undefined) || source.quoted;

export const quoteSource = (source: LegSource): string =>
  `${isObserved(source) ? 'CTP观测' : '成交分钟'} ${quoteTime(legTime(source))}`;

/** Without the year: 03-18 10:35 */
export function legQuoteClock(source: LegSource): string | undefined {
  const time = legTime(source);
  return time ? quoteTime(time).slice(5) : undefined;
}

type LegTimes = Pick<
  LatestSpread,
  | 'near_quote_basis'
  | 'near_quote_ts'
  | 'near_observed_ts'
  | 'far_quote_basis'
  | 'far_quote_ts'
  | 'far_observed_ts'
>;

export const legSource = (times: LegTimes, leg: 'near' | 'far'): LegSource => ({
  basis: times[`${leg}_quote_basis`],
  quoted: times[`${leg}_quote_ts`],
  observed: times[`${leg}_observed_ts`],
});

interface QuotedSpread {
  latest: LatestSpread;
  contracts: readonly SpreadContract[];
}

/** A leg as the latest quote has it; what that lacks comes from the contract's own record. */
export function legQuote(
  { latest, contracts }: QuotedSpread,
  leg: 'near' | 'far',
  role: SpreadContract['role'],
) {
  const contract = contracts.find((candidate) => candidate.role === role);
  const { basis, quoted, observed } = legSource(latest, leg);
  const source: LegSource = {
    basis: basis ?? contract?.quote_basis,
    quoted: quoted ?? contract?.quote_ts,
    observed: observed ?? contract?.observed_ts,
  };
  return {
    price: latest[`${leg}_close`] ?? contract?.price,
    code: latest[`${leg}_contract`] ?? contract?.contract_id,
    source,
  };
}
