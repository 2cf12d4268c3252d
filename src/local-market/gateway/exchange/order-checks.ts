import { getTickPrecision, roundPriceToTick } from '@/shared-core/format/prices';
import type { Contract } from '../contracts/contract';
import type { PriceLimits } from '../contracts/quote';
import type { OrderTerms } from './order';

/** Why an exchange refuses an order, in its words; nothing when it takes it. */
export function findExchangeRefusal(
  terms: Pick<OrderTerms, 'priceType' | 'price' | 'volume'>,
  contract: Contract,
  isOpen: boolean,
  limits: PriceLimits,
): string | undefined {
  const { priceType, price, volume } = terms;
  const maxVolume = priceType === 'LIMIT' ? contract.limitOrderMaxVolume : contract.marketOrderMaxVolume;
  if (!isOpen) return '当前状态禁止此项操作';
  if (maxVolume === 0) return '不支持的价格类型';
  if (volume > maxVolume) return `报单手数超过最大下单量${maxVolume}手`;
  if (priceType !== 'LIMIT') return undefined;
  if (!isPriceAlignedToTick(price, contract.tick)) return '价格非最小单位倍数';
  if (price > limits.upper) return '价格超出涨停板';
  if (price < limits.lower) return '价格跌破跌停板';
  return undefined;
}

/** Prices come from arithmetic on other machines: 3500.2000000000003 is meant as 3500.2. */
function isPriceAlignedToTick(price: number, tick: number): boolean {
  return Math.abs(roundPriceToTick(price, tick) - price) < 10 ** -(getTickPrecision(tick) ?? 0) * 1e-4;
}
