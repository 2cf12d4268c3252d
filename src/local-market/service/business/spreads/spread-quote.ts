import type {
  QuoteBasis,
  SpreadContract,
  SpreadLegTimes,
  SpreadQuote,
  SpreadQuoteStatus,
} from '@/http/spreads/spreads-contract';
import { DAY_MS, MINUTE_MS, parseDay, shanghaiTime } from '@/shared-core/clock';
import type { Underlying } from '../../../market/futures/contracts';
import { figure } from '../../figures';
import type { MarketView } from '../../market-view';
import { dateText, zonedTime } from '../../times';
import { contractsOf, type SpreadFamily } from './spread-families';

/** Where a spread stands; nothing when one of its contracts does not trade. */
export function currentSpread({ market, at }: MarketView, family: SpreadFamily, year: number) {
  const contracts = contractsOf(market, family, year);
  const isListed = (contract: Underlying) =>
    market.underlyings(contract.product, at).some(({ id }) => id === contract.id);
  if (!contracts?.every(isListed)) return undefined;
  const [near, far] = contracts;
  const [first, second] = [market.summary(near, at), market.summary(far, at)];
  const start = shanghaiTime(year, family.first.month, 1);
  return {
    near: { contract: near, quote: first },
    far: { contract: far, quote: second },
    tradingDay: first.tradingDay,
    time: Math.max(first.time, second.time),
    relativeDay: Math.round(((parseDay(first.tradingDay) ?? at) - start) / DAY_MS),
    spread: figure(first.last - second.last),
  };
}

export type CurrentSpread = NonNullable<ReturnType<typeof currentSpread>>;

/** Thin contracts are known by what their order book showed. */
const FEW_LOTS = 500;
/** With fewer lots open nobody can say how old a price is. */
const FEWEST_INTEREST = 1500;

interface LegTime {
  time: number;
  volume?: number;
}

const isObserved = ({ volume = FEW_LOTS }: LegTime) => volume < FEW_LOTS;
const basisOf = (leg: LegTime): QuoteBasis => (isObserved(leg) ? 'ctp_observed' : 'traded_minute');
const observedAt = (leg: LegTime) => (isObserved(leg) ? zonedTime(leg.time) : null);

export const quoteTimes = (near: LegTime, far = near): SpreadLegTimes => ({
  near_quote_basis: basisOf(near),
  near_quote_ts: zonedTime(near.time),
  near_observed_ts: observedAt(near),
  far_quote_basis: basisOf(far),
  far_quote_ts: zonedTime(far.time),
  far_observed_ts: observedAt(far),
});

function statusOf({ near, far }: CurrentSpread, gapMinutes: number): SpreadQuoteStatus {
  if (Math.min(near.quote.openInterest, far.quote.openInterest) < FEWEST_INTEREST) return 'unknown';
  // In the evening one product may trade already and the other not.
  if (near.quote.tradingDay !== far.quote.tradingDay) return 'previous_session';
  return gapMinutes < 1 ? 'same_minute' : 'latest_available';
}

export function quoteRecord(current: CurrentSpread): SpreadQuote {
  const { near, far, spread, time, tradingDay } = current;
  const gap = Math.abs(near.quote.time - far.quote.time) / MINUTE_MS;
  return {
    spread,
    sample_ts: zonedTime(time),
    trading_day: dateText(tradingDay),
    quote_status: statusOf(current, gap),
    quote_gap_minutes: Math.floor(gap),
    sync_minutes: Math.floor(gap),
    weak_oi: Math.min(near.quote.openInterest, far.quote.openInterest),
    near_contract: near.contract.code,
    near_close: near.quote.last,
    far_contract: far.contract.code,
    far_close: far.quote.last,
    ...quoteTimes(near.quote, far.quote),
  };
}

export type SpreadRoles = readonly ['near', 'far'] | readonly ['a', 'b'];

export function contractRecords({ near, far }: CurrentSpread, roles: SpreadRoles): SpreadContract[] {
  return [near, far].map(({ contract, quote }, i) => ({
    role: roles[i] ?? roles[0],
    contract_id: contract.code,
    price: quote.last,
    quote_basis: basisOf(quote),
    quote_ts: zonedTime(quote.time),
    observed_ts: observedAt(quote),
  }));
}
