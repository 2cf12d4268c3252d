import type { GatewayData } from '@/gateway-protocol/message';
import type { PriceLevel } from '../../market/futures/underlying-market';
import type { Contract } from '../contracts/contract';
import type { Quote } from '../contracts/quote';
import { dateField, timeField } from './order-rows';

/** CTP's mark for a price that does not exist. */
const NO_PRICE = Number.MAX_VALUE;

/** A snapshot tells what was traded up to its own time: the last one of a session comes a little after its end. */
const SNAPSHOT_MS = 500;
export const snapshotTime = ({ time }: Quote): number => time + SNAPSHOT_MS;

export function tickRow(contract: Contract, quote: Quote): GatewayData {
  const isSpread = contract.kind === 'spread';
  const time = snapshotTime(quote);
  return {
    instrument_id: contract.id,
    // A spread may well stand at 0: what it lacks is left out.
    ...(!(isSpread && quote.volume === 0) && { last_price: quote.last, open_price: quote.open }),
    pre_settlement_price: quote.previousClose,
    pre_close_price: quote.previousClose,
    ...levelFields('bid', quote.bids, isSpread),
    ...levelFields('ask', quote.asks, isSpread),
    volume: quote.volume,
    open_interest: quote.openInterest,
    pre_open_interest: quote.previousOpenInterest,
    // Zhengzhou's night quotes carry the date of their evening.
    trading_day: contract.exchange === 'CZCE' ? dateField(time) : quote.tradingDay,
    action_day: dateField(time),
    update_time: timeField(time),
    update_millisec: time % 1000,
  };
}

function levelFields(side: 'bid' | 'ask', levels: readonly PriceLevel[], isSpread: boolean) {
  const fields: Record<string, number> = {};
  if (levels.length === 0 && !isSpread) {
    fields[`${side}_price1`] = NO_PRICE;
    fields[`${side}_volume1`] = 0;
  }
  levels.forEach(({ price, volume }, index) => {
    fields[`${side}_price${index + 1}`] = price;
    fields[`${side}_volume${index + 1}`] = volume;
  });
  return fields;
}
