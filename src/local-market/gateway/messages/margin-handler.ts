import type { GatewayData } from '@/gateway-protocol/message';
import { readRecords, readText } from '@/gateway-protocol/read-values';
import type { Counter } from '../counter';
import { money } from '../exchange/funds';
import { legsOf } from '../exchange/legs';
import { isVolume, OFFSETS } from './read-order';
import type { Handlers } from './reply';

/** What orders would need in margin, before anybody places them. */
export function createMarginHandler(counter: Counter): Handlers<'query.order_margin_preview'> {
  return {
    'query.order_margin_preview': (data, reply) => {
      const legs = readRecords(data.legs).map((leg) => previewLeg(counter, leg));
      const known = legs.filter(({ available }) => available);
      const sum = (field: 'total_margin' | 'exchange_total_margin') =>
        money(known.reduce((total, leg) => total + leg[field], 0));
      const isComplete = legs.length > 0 && known.length === legs.length;
      reply.ack({
        available: isComplete,
        partial: known.length > 0 && !isComplete,
        total_margin: sum('total_margin'),
        exchange_margin_available: isComplete,
        exchange_total_margin: sum('exchange_total_margin'),
        note: isComplete ? '' : '部分合约无法预估保证金',
        legs,
      });
    },
  };
}

function previewLeg(counter: Counter, data: GatewayData) {
  const { valuation, contracts, now } = counter;
  const { price, volume, underlying_price: underlyingPrice } = data;
  const contract = contracts.find(readText(data.instrument_id), now());
  const offset = OFFSETS.find((known) => known === data.offset_flag);
  const isKnown = contract !== undefined && offset !== undefined && isVolume(volume);
  const side = data.direction === 'LONG' || data.direction === 'BUY' ? 'BUY' : 'SELL';
  const ids = { leg_id: readText(data.leg_id), instrument_id: readText(data.instrument_id) };
  const perUnit = { exchange: 0, broker: 0 };
  let royalty = 0;
  if (isKnown && offset === 'OPEN') {
    for (const leg of legsOf(contract, { side, offset, hedgeFlag: '' })) {
      const isSpread = contract.kind === 'spread';
      const legPrice =
        isSpread || typeof price !== 'number' ? counter.quotes.of(leg.contract, now()).last : price;
      const underlying = typeof underlyingPrice === 'number' ? underlyingPrice : undefined;
      const margin = valuation.marginOfLot(leg, legPrice, now(), underlying);
      // A spread needs the margin of its dearer month.
      perUnit.exchange = Math.max(perUnit.exchange, margin.exchange);
      perUnit.broker = Math.max(perUnit.broker, margin.broker);
      if (leg.contract.kind === 'option') royalty = legPrice * leg.contract.multiplier * Number(volume);
    }
  }
  const lots = isKnown ? Number(volume) : 0;
  return {
    ...ids,
    available: isKnown,
    per_unit_margin: money(perUnit.broker),
    total_margin: money(perUnit.broker * lots),
    exchange_margin_available: isKnown,
    exchange_per_unit_margin: money(perUnit.exchange),
    exchange_total_margin: money(perUnit.exchange * lots),
    option_royalty: money(royalty),
    source: isKnown ? 'simulated_exchange' : 'unavailable',
    note: isKnown ? '' : '合约不存在或参数无效',
  };
}
