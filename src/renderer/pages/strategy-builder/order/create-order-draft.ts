import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { roundPriceToTick } from '@/shared-core/format/prices';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { OptionLeg, OrderSide, UnderlyingLeg } from '@/strategy-core/legs/leg-types';
import { gcd } from '@/strategy-core/math/strategy-math';
import { getOptionMatchedExpiration, getUnderlyingMonth } from '@/strategy-core/records/order-items';
import { isEquityItem, isOptionItem } from '@/strategy-core/strategy/item-kinds';
import type { StrategyItem } from '@/strategy-core/strategy/strategy-item';
import { describeUnsold, isSoldByBrokers } from '../../../shared/order-tickets/chain-order/sold-by-brokers';
import {
  CTP_INSTRUMENT_NOT_READY_TITLE,
  CTP_MISSING_INSTRUMENT_ID_REASON,
  createCtpStrategyTicketResolvers,
  ensureTradableInstrumentIds,
  findByContractKey,
  resolveTradableOptionInstrument,
} from '../../../shared/order-tickets/chain-order/tradable-instruments';
import { resolveTopOrderPrice } from '../../../shared/order-tickets/prices/price-modes';
import { createOptionStrategyOrderTicketDraft } from '../../../shared/order-tickets/ticket/strategy-ticket';
import type { OrderTicketDraft } from '../../../shared/order-tickets/ticket/ticket-draft';
import type { CombinationQuote } from '../../../shared/trading/instruments/synthetic-quote';
import { resolveCtpUnderlyingContractCode } from '../../../shared/trading/positions/linked-products';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';
import { type ContractLeg, isOrderable, mergeContracts } from './contract-legs';

interface DraftRequest {
  items: readonly StrategyItem[];
  profile: ProductProfile;
  /** YYYYMM */
  activeExpiration: string;
  instruments: readonly Instrument[];
  products: readonly Product[];
  /** The latest tick of a contract. */
  resolveMarket: (instrumentId: string) => CombinationQuote | undefined;
}

export interface StrategyOrder {
  ticket: OrderTicketDraft;
  optionLegs: OptionLeg[];
  underlyingLegs: UnderlyingLeg[];
}

export type StrategyOrderDraft =
  ({ ok: true } & StrategyOrder) | { ok: false; title: string; message: string };

export const NO_ORDERABLE_LEGS = '当前策略没有可下单的合约腿';
const FAILED_TITLE = '无法生成策略委托';

/** Why there is no order. */
class DraftRefusal extends Error {
  readonly title: string;

  constructor(message: string, title = CTP_INSTRUMENT_NOT_READY_TITLE) {
    super(message);
    this.title = title;
  }
}

/** The order of the strategy's contracts, or why there is none. */
export function createStrategyRuntimeOrderDraft(request: DraftRequest): StrategyOrderDraft {
  try {
    return { ok: true, ...createOrder(request) };
  } catch (error) {
    if (!(error instanceof DraftRefusal)) throw error;
    return { ok: false, title: error.title, message: error.message };
  }
}

function createOrder(request: DraftRequest): StrategyOrder {
  const { items, profile } = request;
  if (!isSoldByBrokers(profile)) throw new DraftRefusal(describeUnsold(profile), FAILED_TITLE);
  const fractional = items.filter(isOrderable).find(({ quantity }) => !Number.isInteger(quantity));
  if (fractional) throw new DraftRefusal(`${fractional.symbol || '策略腿'} 的数量必须为整数`, FAILED_TITLE);
  const contracts = mergeContracts(items);
  if (contracts.length === 0) throw new DraftRefusal(NO_ORDERABLE_LEGS, FAILED_TITLE);

  const legs = contracts.map((contract) => createLeg(contract, request));
  const optionLegs = legs.filter((leg): leg is OptionLeg => 'strike' in leg);
  const underlyingLegs = legs.filter((leg): leg is UnderlyingLeg => !('strike' in leg));
  const units = gcd(contracts.map(({ quantity }) => Math.abs(quantity)));
  const inOneUnit = <Leg extends { quantity: number }>(leg: Leg) => ({
    ...leg,
    quantity: leg.quantity / units,
  });
  const ticket = createOptionStrategyOrderTicketDraft({
    optionLegs: optionLegs.map(inOneUnit),
    underlyingLegs: underlyingLegs.map(inOneUnit),
    profile,
    quantity: units,
    timeInForce: 'GFD',
    id: crypto.randomUUID(),
    ...createCtpStrategyTicketResolvers(request),
  });
  if (!ticket) throw new DraftRefusal(NO_ORDERABLE_LEGS, FAILED_TITLE);
  const order = legs.map(({ id }) => id);
  const names = indexInstruments(request.instruments);
  return {
    ticket: {
      ...ticket,
      legs: ticket.legs
        .map((leg) => ({ ...leg, label: names.get(leg.instrumentId)?.instrumentName || leg.label }))
        .sort((a, b) => order.indexOf(a.sourceLegId ?? '') - order.indexOf(b.sourceLegId ?? '')),
    },
    optionLegs,
    underlyingLegs,
  };
}

function createLeg({ item, quantity }: ContractLeg, request: DraftRequest): OptionLeg | UnderlyingLeg {
  const { profile, activeExpiration } = request;
  const { instrumentId, exchangeId, priceTick } = resolveInstrument(item, request);
  if (!exchangeId.trim()) throw new DraftRefusal(`${instrumentId} 缺少交易所信息`);
  if (!(priceTick > 0)) throw new DraftRefusal(`${instrumentId} 缺少最小变动价位`);
  const orderSide: OrderSide = quantity > 0 ? 'buy' : 'sell';
  const market = request.resolveMarket(instrumentId);
  const price = ctpLimitPrice(orderSide, market, priceTick, item.basis);
  if (price === 0) throw new DraftRefusal(`${instrumentId} 缺少有效价格`, FAILED_TITLE);

  const common = {
    id: String(item.key),
    symbol: item.symbol || instrumentId,
    orderSide,
    quantity: Math.abs(quantity),
    price,
    productAlias: profile.productAlias,
    productUnd: profile.productUnd,
    contract_code: instrumentId,
  };
  if (!isOptionItem(item)) {
    const last = isEquityItem(item) ? item.instrument.quote.last : undefined;
    const expiration = getUnderlyingMonth(item, activeExpiration);
    return { ...common, ...readBook(market, last, last), expiration };
  }
  const { quote } = item;
  const { greeks } = item.instrument;
  return {
    ...common,
    ...readBook(market, quote.bid, quote.ask),
    strike: item.strike,
    optionType: item.isCall ? 'C' : 'P',
    expiration: getOptionMatchedExpiration(item, profile.availableExpirations),
    iv: finite(item.iv),
    delta: finite(greeks.delta),
    gamma: finite(greeks.gamma),
    vega: finite(greeks.vega),
    theta: finite(greeks.theta),
    forward: finite(quote.fwd),
  };
}

const finite = (value: number) => (isFiniteNumber(value) ? value : undefined);

const readBook = (market: CombinationQuote | undefined, bid: number | undefined, ask: number | undefined) => {
  const [bought, sold] = market ? [market.bidPrice1, market.askPrice1] : [bid, ask];
  return { bid: isUsablePrice(bought) ? bought : 0, ask: isUsablePrice(sold) ? sold : 0 };
};

type KnownInstrument = Pick<Instrument, 'instrumentId' | 'exchangeId' | 'priceTick'>;

function resolveInstrument(item: StrategyItem, request: DraftRequest): KnownInstrument {
  if (!isOptionItem(item)) return resolveUnderlyingInstrument(item, request);
  const contractCode = item.quote.contract_code.trim();
  const known = resolveTradableOptionInstrument({ ...request, contractCode });
  if (known) return known;
  if (!contractCode) throw new DraftRefusal(CTP_MISSING_INSTRUMENT_ID_REASON);
  const check = ensureTradableInstrumentIds({ ...request, instrumentIds: [contractCode] });
  throw new DraftRefusal(check.ok ? `${contractCode} 缺少交易所信息` : check.reason);
}

/** The very contract that the leg holds: a strategy can hold one of another month than the page shows. */
function resolveUnderlyingInstrument(item: StrategyItem, request: DraftRequest): KnownInstrument {
  const { profile, activeExpiration, instruments } = request;
  const contractCode =
    (isEquityItem(item) && item.instrument.quote.contract_code.trim()) ||
    resolveCtpUnderlyingContractCode(profile, getUnderlyingMonth(item, activeExpiration), instruments);
  const known = findByContractKey(instruments, contractCode);
  if (!known) throw new DraftRefusal(`未找到可下单合约 ${item.symbol || 'underlying'}`);
  return known;
}

/** The price at which a leg can be opened now, else what the strategy has it at; 0 when there is none. */
export function ctpLimitPrice(
  side: OrderSide,
  market: CombinationQuote | undefined,
  tick: number,
  fallback: number,
): number {
  const price = market ? resolveTopOrderPrice(side, 'opponent', market, tick) : 0;
  const known = [price, fallback].find((candidate) => isUsablePrice(candidate));
  return known === undefined ? 0 : roundPriceToTick(known, tick);
}
