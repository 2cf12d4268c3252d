import { PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import type { GatewayData } from '@/gateway-protocol/message';
import type { Contract } from '../contracts/contract';

const OPTION_TYPES = { C: '1', P: '2' } as const;

/** CTP's code for products whose long and short positions are kept apart. */
const GROSS_POSITIONS = '2';

const CLASSES = {
  future: PRODUCT_CLASS.future,
  option: PRODUCT_CLASS.option,
  spread: PRODUCT_CLASS.combination,
} as const;

export function instrumentRow(contract: Contract): GatewayData {
  const row = {
    instrument_id: contract.id,
    instrument_name: contract.name,
    exchange_id: contract.exchange,
    product_id: contract.productId,
    product_class: CLASSES[contract.kind],
    volume_multiple: contract.multiplier,
    price_tick: contract.tick,
    expire_date: contract.lastDay,
    is_trading: true,
    max_limit_order_volume: contract.limitOrderMaxVolume,
  };
  if (contract.kind !== 'option')
    return {
      ...row,
      options_type: '',
      // What counters write where a field says nothing: the product, and the mark for a price that does not exist.
      underlying_instrument_id: contract.productId,
      strike_price: Number.MAX_VALUE,
    };
  return {
    ...row,
    options_type: OPTION_TYPES[contract.right],
    underlying_instrument_id: contract.series.underlying.code,
    strike_price: contract.strike,
  };
}

/** The product that a contract stands for; futures and options are products of their own. */
export function productRow(contract: Contract): GatewayData {
  return {
    product_id: contract.productId,
    product_name: contract.kind === 'option' ? `${contract.product.name}期权` : contract.product.name,
    exchange_id: contract.exchange,
    product_class: CLASSES[contract.kind],
    volume_multiple: contract.multiplier,
    price_tick: contract.tick,
    position_type: GROSS_POSITIONS,
  };
}
