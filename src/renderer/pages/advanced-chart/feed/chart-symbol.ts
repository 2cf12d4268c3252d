import type { SymbolInfoRecord } from '@/http/charts/charts-contract';
import type { ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { parseSessionConfig } from '@/shared-core/calendar/session-config';
import { hasNightSession } from '@/shared-core/calendar/session-ranges';
import { parseCompositeCode } from '@/shared-core/instruments/composite-code';
import { formatYYYYMM } from '@/shared-core/instruments/expiry';
import { toOptionProductCode, toUnderlyingProductCode } from '@/shared-core/instruments/product-codes';
import { buildDataviewUnderlyingSymbol } from '@/shared-core/instruments/product-month';
import { findProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';

/** The same text for all spellings of one contract: M2609, m202609; M2609C3000. A fund has no month. */
export function symbolKey(symbol: string): string {
  const {
    productCode = '',
    expiration,
    right = '',
    strike = '',
  } = parseCompositeCode(symbol.trim().toUpperCase());
  const isFund = right === '' && /^\d/.test(productCode);
  return isFund ? productCode : `${productCode}${formatYYYYMM(expiration)}${right}${strike}`;
}

/** A description without its decimals gets those of its product. */
export function withDecimals(info: SymbolInfoRecord, profiles: readonly ProductProfile[]): SymbolInfoRecord {
  const profile = findProductProfile(profiles, parseCompositeCode(info.ticker).productCode);
  if (info.pricescale || !profile) return info;
  const { optionPricePrecision, underlyingPricePrecision } = profile;
  return {
    ...info,
    pricescale: 10 ** (info.type === 'option' ? optionPricePrecision : underlyingPricePrecision),
  };
}

/** Under which name the service publishes live prices: the ticker where there is no month. Options have none. */
export function serviceQuoteName({ ticker, type, exchange }: SymbolInfoRecord): string {
  if (type === 'option') return '';
  const { productCode = '', expiration = '' } = parseCompositeCode(ticker);
  const isETF = type === 'fund';
  if (!isETF && expiration === '') return ticker;
  const symbolUnd = isETF ? `${exchange}_${productCode}` : `FUT_${exchange}_${productCode}`;
  return buildDataviewUnderlyingSymbol({ symbolUnd, isETF }, expiration);
}

/**
 * The bars of a contract, as the parts of all candlestick charts take them. Volatilities are those of its month; of a
 * fund's months only the symbol that was asked for tells which one is meant.
 */
export function seriesOf(info: SymbolInfoRecord, symbol: string, freq: ChartFreq): KlineSeries {
  const { productCode = '', expiration = parseCompositeCode(symbol).expiration } = parseCompositeCode(
    info.ticker,
  );
  return {
    ticker: info.ticker,
    atmvTicker: `${toUnderlyingProductCode(productCode)}${formatYYYYMM(expiration)}`,
    freq,
    // How far back the bars go is for the feed to say, and which day it is, too.
    range: { from: 0, to: 0 },
    tradingDay: '',
    hasNightTrading: info.session ? hasNightSession(parseSessionConfig(info.session)) : false,
    hideVolume: false,
    exchange: info.exchange,
    instrumentId: info.ticker,
    symbolId: expiration ? `OPT_${info.exchange}_${toOptionProductCode(productCode)}` : '',
    exp: formatYYYYMM(expiration),
    pricePrecision: info.pricescale ? Math.round(Math.log10(info.pricescale)) : 2,
  };
}

/** On the chart between the choice of a contract and the service's answer. */
export const pendingSeries = (freq: ChartFreq): KlineSeries => ({
  ticker: '',
  atmvTicker: '',
  freq,
  range: { from: 0, to: 0 },
  tradingDay: '',
  hasNightTrading: false,
  hideVolume: false,
  exchange: '',
  instrumentId: '',
  symbolId: '',
  exp: '',
  pricePrecision: 2,
});
