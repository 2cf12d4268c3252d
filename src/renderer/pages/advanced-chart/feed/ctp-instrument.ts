import type { Instrument } from '@/ctp-trading/records/catalog';
import { isForeignExchange } from '@/shared-core/calendar/trade-time';
import { findOptionBySymbol } from '@/shared-core/instruments/catalogue-index';
import { parseCompositeCode, toNativeExpiryCode } from '@/shared-core/instruments/composite-code';
import { toUnderlyingProductCode } from '@/shared-core/instruments/product-codes';
import { resolveCtpUnderlyingContractCode } from '../../../shared/trading/positions/linked-products';
import { symbolKey } from './chart-symbol';

/** An option as its exchange writes it. */
function exchangeCode(symbol: string, exchange: string): string {
  const { productCode = '', expiration, right, strike } = parseCompositeCode(symbol);
  const month = toNativeExpiryCode(expiration, exchange);
  const dash = exchange === 'CFFEX' || exchange === 'DCE' || exchange === 'GFEX' ? '-' : '';
  const product = exchange === 'CFFEX' || exchange === 'CZCE' ? productCode : productCode.toLowerCase();
  return [`${product}${month}`, right, strike].join(dash);
}

/**
 * The trading front's code for what a chart shows; empty where it has none. An option that was listed after the
 * catalogue came is asked for under its exchange's code.
 */
export function resolveCtpInstrument(
  symbol: string,
  exchange: string,
  instruments: readonly Instrument[],
): string {
  const { productCode = '', expiration, right } = parseCompositeCode(symbol.toUpperCase());
  if (instruments.length === 0 || !expiration || /^\d/.test(productCode)) return '';
  if (isForeignExchange(exchange)) return '';
  if (right)
    return findOptionBySymbol(instruments, symbolKey(symbol)) ?? exchangeCode(symbol.toUpperCase(), exchange);
  const productUnd = toUnderlyingProductCode(productCode);
  const profile = {
    isETF: false,
    isOverseas: false,
    productUnd,
    symbolUnd: '',
    productOpt: '',
    symbolId: '',
  };
  return resolveCtpUnderlyingContractCode(profile, expiration, instruments);
}
