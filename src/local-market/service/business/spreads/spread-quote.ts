import { DAY_MS, MINUTE_MS, parseDay, shanghaiTime } from '@/shared-core/clock';
import type { Underlying } from '../../../market/futures/contracts';
import { figure } from '../../figures';
import type { MarketView } from '../../market-view';
import { dateText, zonedTime } from '../../times';
import { contractsOf, type SpreadFamily } from './spread-families';

const BASIS = 'traded_minute';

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

const legTimes = (prefix: string, time: number) => ({
  [`${prefix}_quote_basis`]: BASIS,
  [`${prefix}_quote_ts`]: zonedTime(time),
  [`${prefix}_observed_ts`]: null,
});

export const quoteTimes = (near: number, far = near) => ({
  ...legTimes('near', near),
  ...legTimes('far', far),
});

export function quoteRecord({ near, far, spread, time, tradingDay }: CurrentSpread) {
  const gap = Math.abs(near.quote.time - far.quote.time) / MINUTE_MS;
  return {
    spread,
    sample_ts: zonedTime(time),
    trading_day: dateText(tradingDay),
    quote_status: gap < 1 ? 'same_minute' : 'latest_available',
    quote_gap_minutes: Math.floor(gap),
    sync_minutes: Math.floor(gap),
    weak_oi: Math.min(near.quote.openInterest, far.quote.openInterest),
    near_contract: near.contract.code,
    near_close: near.quote.last,
    far_contract: far.contract.code,
    far_close: far.quote.last,
    ...quoteTimes(near.quote.time, far.quote.time),
  };
}

export function contractRecords({ near, far }: CurrentSpread, roles: readonly [string, string]) {
  return [near, far].map(({ contract, quote }, i) => ({
    role: roles[i],
    contract_id: contract.code,
    price: quote.last,
    quote_basis: BASIS,
    quote_ts: zonedTime(quote.time),
    observed_ts: null,
  }));
}
