import { describeUnknownContract } from '@/ctp-trading/orders/validate-place-order';
import type { Order } from '@/ctp-trading/records/order';
import type { Position } from '@/ctp-trading/records/position';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { isCombination } from '../prices/quoted-price';
import { closeHeldLots } from './close-only';
import { orderRemainingVolume } from './replaced-order';
import { getAmendSubmitDisabledReason } from './single-ticket';
import type { OrderTicketDraft } from './ticket-draft';
import { buildPlaceOrderInputsFromOrderTicket, type LegOrder, type TicketOrders } from './ticket-orders';
import { isTradedAway } from './ticket-state';
import { normalizeOrderTicketVolumeLimits, type TicketVolumeRules } from './ticket-volume-limits';

const AUTO_REQUIRES_DAY_LIMIT = '自动开平仅支持当日有效限价单';

export interface TicketCircumstances {
  readonly rules: TicketVolumeRules;
  /** Whether quotes keep coming: an order takes no price from those that have stopped. */
  readonly hasLiveQuotes: boolean;
  /** The legs of a strategy whose price the market or the user has settled. */
  readonly pricedLegIds: ReadonlySet<string>;
  /** The price that an amendment was opened with. */
  readonly initialPrice: number;
  /** The working order that an amendment replaces. */
  readonly original: Order | undefined;
  /** How many lots may take the place of the order that it replaces. */
  readonly mostLots?: number | undefined;
  /** What a ticket that only closes can close. */
  readonly held?: Position;
}

export interface TicketCheck {
  /** What would be sent; empty when something is missing. */
  readonly orders: readonly LegOrder[];
  /** Why the ticket cannot be sent; undefined when it can. */
  readonly refusal: string | undefined;
}

const INCOMPLETE: Readonly<Record<Extract<TicketOrders, { ok: false }>['reason'], string>> = {
  'no-legs': '请选择至少一个合约',
  'invalid-volume': '委托数量不合法',
  'invalid-price': '请填写有效的委托价格',
  'invalid-price-tick': '价格不符合最小变动价位',
  'missing-exchange': '缺少交易所信息',
};

export function checkTicket(draft: OrderTicketDraft, circumstances: TicketCircumstances): TicketCheck {
  const { rules, held } = circumstances;
  const built = buildPlaceOrderInputsFromOrderTicket(draft, rules);
  const orders = built.ok ? built.orders : [];
  const closing = draft.closeOnlyOffsets ? closeHeldLots(orders, draft, held) : undefined;
  return {
    orders: closing?.orders ?? orders,
    refusal:
      findUnknownLeg(draft, rules) ??
      (closing && draft.timeInForce === 'FAK' ? undefined : findAutoRefusal(draft)) ??
      findAmendRefusal(draft, circumstances) ??
      normalizeOrderTicketVolumeLimits(draft, rules).errors[0] ??
      (built.ok ? undefined : describeIncomplete(built)) ??
      closing?.refusal ??
      findStalePrice(draft, circumstances),
  };
}

/** The counter takes each leg for itself: a spread whose other contract has expired would go out as one naked leg. */
function findUnknownLeg(
  { mode, legs }: OrderTicketDraft,
  { instruments }: TicketVolumeRules,
): string | undefined {
  if (mode !== 'strategy') return undefined;
  const known = indexInstruments(instruments);
  const unknown = legs.map(({ instrumentId }) => instrumentId.trim()).find((id) => !known.has(id));
  return unknown === undefined ? undefined : describeUnknownContract(unknown);
}

/** The gateway parts such an order, which it can do for the plainest kind only. */
export function findAutoRefusal({
  openCloseMode,
  timeInForce = 'GFD',
  priceType = 'LIMIT',
}: Pick<OrderTicketDraft, 'openCloseMode' | 'timeInForce' | 'priceType'>): string | undefined {
  if (!openCloseMode || (timeInForce === 'GFD' && priceType === 'LIMIT')) return undefined;
  return AUTO_REQUIRES_DAY_LIMIT;
}

function findAmendRefusal(
  draft: OrderTicketDraft,
  { initialPrice, original, mostLots }: TicketCircumstances,
): string | undefined {
  if (!draft.replaceCancelInput) return undefined;
  if (isTradedAway(draft)) return '原委托已成交到所填数量，请重新填写';
  if (mostLots !== undefined && draft.quantity > mostLots) return '可平数量不足';
  const { price = 0, productClass } = draft.legs[0] ?? {};
  if (price <= 0 && !isCombination(productClass)) return '改单价格必须高于 0，请撤单后重新下单';
  // What the quantity was settled on, even when the order's last fill has not reached the ticket yet.
  const { replacedTradedVolume: volumeTraded = original?.volumeTraded ?? 0 } = draft;
  const remaining = original && orderRemainingVolume({ ...original, volumeTraded });
  return getAmendSubmitDisabledReason(draft, initialPrice, remaining);
}

function describeIncomplete({ reason, instrumentId }: Extract<TicketOrders, { ok: false }>): string {
  return [instrumentId, INCOMPLETE[reason]].filter(Boolean).join(' ');
}

/** A price that nobody offers now is not the user's wish. */
function findStalePrice(
  { mode, priceMode, legs }: OrderTicketDraft,
  { hasLiveQuotes, pricedLegIds }: TicketCircumstances,
): string | undefined {
  const isUnpriced = mode === 'strategy' && legs.some(({ id }) => !pricedLegIds.has(id));
  const isFromMarket = mode === 'single' && priceMode !== undefined;
  if (!hasLiveQuotes && (isUnpriced || isFromMarket)) return '行情已中断，请自行填写价格';
  return isUnpriced ? '等待行情' : undefined;
}
