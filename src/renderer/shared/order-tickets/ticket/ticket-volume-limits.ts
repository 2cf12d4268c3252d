import type { ProductProp } from '@/ctp-trading/orders/product-props';
import type { Instrument } from '@/ctp-trading/records/catalog';
import { orderTypeText, resolveOrderVolumeLimit } from './order-volume-limit';
import { type OrderTicketDraft, positiveInteger, type TicketLeg } from './ticket-draft';

export interface TicketVolumeRules {
  readonly instruments: readonly Instrument[];
  readonly productProps?: readonly ProductProp[];
  readonly resolveExchangeId?: (instrumentId: string) => string | undefined;
}

export interface NormalizedTicket {
  /** The very draft that came in when nothing had to be changed. */
  readonly ticket: OrderTicketDraft;
  readonly changed: boolean;
  /** What was changed, and what must change before the ticket can be sent; in the user's words. */
  readonly warnings: readonly string[];
  readonly errors: readonly string[];
}

/** How many units of the ticket one leg allows, with what there is to say about it. */
type LegVerdict =
  { readonly most: number; readonly warning?: string | undefined } | { readonly error: string };

/** Lowers the quantity to what the exchanges take in one order of each leg. */
export function normalizeOrderTicketVolumeLimits(
  ticket: OrderTicketDraft,
  rules: TicketVolumeRules,
): NormalizedTicket {
  const verdicts = ticket.legs.map((leg) => judgeLeg(ticket, leg, rules));
  const mosts = verdicts.flatMap((verdict) => ('most' in verdict ? verdict.most : []));
  const ownMost = Math.trunc(ticket.maxQuantity ?? Number.POSITIVE_INFINITY);
  const quantity = positiveInteger(
    Math.min(ticket.quantity, ...mosts, ownMost > 0 ? ownMost : Number.POSITIVE_INFINITY),
  );
  const changed = quantity !== ticket.quantity;
  return {
    ticket: changed ? { ...ticket, quantity } : ticket,
    changed,
    warnings: verdicts.flatMap((verdict) => ('warning' in verdict && verdict.warning) || []),
    errors: verdicts.flatMap((verdict) => ('error' in verdict ? verdict.error : [])),
  };
}

function judgeLeg(ticket: OrderTicketDraft, leg: TicketLeg, rules: TicketVolumeRules): LegVerdict {
  const { instrumentId, ratioQuantity } = leg;
  if (!(Number.isFinite(ratioQuantity) && ratioQuantity > 0))
    return { error: `${instrumentId} 的腿数量不合法` };

  const { priceType, hedgeFlag, quantity } = ticket;
  const volume = quantity * ratioQuantity;
  const exchangeId = leg.exchangeId || rules.resolveExchangeId?.(instrumentId) || '';
  const limit = resolveOrderVolumeLimit({ instrumentId, exchangeId, priceType, hedgeFlag, volume }, rules);
  if (!limit.ok) return { error: limit.message };
  const { exceeded, maxVolume, message } = limit;
  if (!exceeded) return { most: Number.POSITIVE_INFINITY };

  const orderType = orderTypeText(priceType);
  if (ticket.mode === 'strategy') {
    const { product } = limit.productProp;
    const units = Math.floor(maxVolume / ratioQuantity);
    if (!(units > 0)) return { error: `${product} 单腿数量已超过单笔最大下单 ${maxVolume} 手` };
    return {
      most: units,
      warning: `${product} ${orderType}单笔最大下单 ${maxVolume} 手，当前委托 ${volume} 手，已限制策略笔数为 ${units} 笔`,
    };
  }
  if (ticket.quantityPolicy === 'fixed') {
    return { error: `锁仓数量超过${orderType}单笔最大下单 ${maxVolume} 手，请分批锁仓` };
  }
  return { most: Math.trunc(maxVolume), warning: message };
}
