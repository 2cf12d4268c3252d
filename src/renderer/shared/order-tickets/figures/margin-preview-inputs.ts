/*
 * Prepares a ticket's orders for the margin estimate and derives the key under which that estimate
 * is asked for. Most orders pass through with their own price and gain an underlying price if one
 * can be resolved. An option sold to open gets its premium and its underlying price from two
 * separate choices, which also report the rule they applied. Those rule names enter the key while
 * the prices do not, so a new request follows a change of rule and not a change of number.
 */
import type { BrokerTradingParams } from '@/ctp-trading/records/catalog';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { MarginPreviewLeg } from '@/ctp-trading/requests/margin-preview';
import { normalizeCode } from '@/ctp-trading/vocabulary/parse';
import { isUsablePrice } from '../../trading/quotes/usable-price';
import type { LegOrder } from '../ticket/ticket-orders';

type MarginMarket = Pick<
  MarketTick,
  'instrumentId' | 'lastPrice' | 'openPrice' | 'preSettlementPrice' | 'preClose'
>;

export type MarginPreviewInput = MarginPreviewLeg & LegOrder;

/**
 * Every rule may be absent. Without `isOptionOrder` no order counts as a short option, and all
 * keep their own price.
 */
interface PriceRules {
  readonly brokerTradingParams?:
    | Pick<BrokerTradingParams, 'marginPriceType' | 'optionRoyaltyPriceType'>
    | null
    | undefined;
  readonly isOptionOrder?: (order: LegOrder) => boolean;
  readonly resolveOptionMarket?: (order: LegOrder) => MarginMarket | undefined;
  readonly resolveUnderlyingMarket?: (order: LegOrder) => MarginMarket | undefined;
  readonly resolveUnderlyingPrice?: (order: LegOrder) => number | undefined;
}

export const validPositivePrice = (value: number | null | undefined): value is number => isUsablePrice(value);

/** The larger of last price and settlement counts for the premium. */
const MAX_OF_LAST_AND_SETTLEMENT = '5';

interface Chosen {
  readonly price: number | undefined;
  /**
   * Names the rule applied and never the price: it becomes part of the query key, which would
   * otherwise change with the quotes.
   */
  readonly source: string;
}

/** What the gateway needs to estimate the margin; short options are reckoned from prices of their own. */
export function buildOrderMarginPreviewInputsWithPriceRules(
  orders: readonly LegOrder[],
  rules: PriceRules,
): readonly MarginPreviewInput[] {
  return orders.map((order) => {
    const { input } = order;
    const fallback = rules.resolveUnderlyingPrice?.(order);
    // Only opening counts; an order that closes a position passes through unchanged even if its
    // direction is SHORT.
    const isShortOption =
      rules.isOptionOrder?.(order) === true && input.direction === 'SHORT' && input.offset === 'OPEN';
    // No `priceSource` is added here. Spreading `false` adds nothing either, so an unknown
    // underlying price leaves the property out instead of setting it to undefined.
    if (!isShortOption) return { ...order, ...(fallback !== undefined && { underlyingPrice: fallback }) };

    const option = rules.resolveOptionMarket?.(order);
    const underlying = rules.resolveUnderlyingMarket?.(order);
    const premium = choosePremium(input.price, option, rules.brokerTradingParams?.optionRoyaltyPriceType);
    const base = chooseUnderlyingPrice(input.exchangeId, underlying, fallback);
    // The order is copied, not changed: its input keeps the volume and all else, and only the
    // price gives way to the premium.
    return {
      ...order,
      input: { ...input, price: premium.price },
      ...(base.price !== undefined && { underlyingPrice: base.price }),
      priceSource: `${premium.source};${base.source}`,
      priceDebug: [
        describeMarket('option', option),
        describeMarket('underlying', underlying),
        `selected[input=${text(premium.price)},underlying=${text(base.price)},order=${text(input.price)},fallback_underlying=${text(fallback)}]`,
        describeBroker(rules.brokerTradingParams),
      ].join(';'),
    };
  });
}

function choosePremium(
  orderPrice: number,
  option: MarginMarket | undefined,
  type: string | undefined,
): { price: number; source: string } {
  // Any other type keeps the order price but is named in the source, as in
  // `option_input=order_price_type_1`, so a changed broker setting changes the key.
  if (type !== MAX_OF_LAST_AND_SETTLEMENT) {
    return { price: orderPrice, source: `option_input=order_price${type ? `_type_${type}` : ''}` };
  }
  // Both prices must be usable: 12 and 15 give 15, but 15 alone gives the order price, not 15.
  const { lastPrice, preSettlementPrice } = option ?? {};
  return validPositivePrice(lastPrice) && validPositivePrice(preSettlementPrice)
    ? { price: Math.max(lastPrice, preSettlementPrice), source: 'option_input=max_last_pre_settlement' }
    : { price: orderPrice, source: 'option_input=fallback_order_price' };
}

function chooseUnderlyingPrice(
  exchangeId: string,
  underlying: MarginMarket | undefined,
  fallback: number | undefined,
): Chosen {
  // For CFFEX the previous close is the base, for every other exchange the previous settlement.
  // The one is no substitute for the other: if it is unusable, the fallback follows at once.
  const isIndex = normalizeCode(exchangeId) === 'CFFEX';
  const price = isIndex ? underlying?.preClose : underlying?.preSettlementPrice;
  if (validPositivePrice(price)) {
    return { price, source: isIndex ? 'underlying=pre_close' : 'underlying=pre_settlement' };
  }
  // The fallback may itself be undefined. The source reads the same then, and the key tells the
  // two cases apart by `underlyingPriceReady`.
  return { price: fallback, source: 'underlying=fallback_realtime' };
}

/**
 * Zero is printed as 0, so that it can be told from a price that is absent.
 */
const text = (value: number | string | undefined) =>
  value === undefined || value === '' || (typeof value === 'number' && !Number.isFinite(value))
    ? 'na'
    : String(value);

function describeMarket(label: string, market: MarginMarket | undefined): string {
  // Without a quote each field reads `na`, and the text keeps its shape.
  const { instrumentId, lastPrice, openPrice, preSettlementPrice, preClose } = market ?? {};
  return `${label}[instrument=${text(instrumentId)},last=${text(lastPrice)},open=${text(openPrice)},pre_settlement=${text(preSettlementPrice)},pre_close=${text(preClose)}]`;
}

const describeBroker = (params: PriceRules['brokerTradingParams']) =>
  `broker[margin_price_type=${text(params?.marginPriceType)},option_royalty_price_type=${text(params?.optionRoyaltyPriceType)}]`;

/** Changes when the gateway must be asked anew: another price or volume only scales its answer. */
export const createOrderMarginPreviewQueryKey = (inputs: readonly MarginPreviewInput[]): string =>
  JSON.stringify(
    inputs.map(({ legId, kind, sourceLegId, input, underlyingPrice, priceSource }) => ({
      legId,
      kind,
      sourceLegId,
      instrumentId: input.instrumentId,
      exchangeId: input.exchangeId,
      direction: input.direction,
      offset: input.offset,
      underlyingPriceReady: Number.isFinite(underlyingPrice),
      priceSource,
      hedgeFlag: input.hedgeFlag,
    })),
  );
