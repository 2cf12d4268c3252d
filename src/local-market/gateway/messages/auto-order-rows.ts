import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import type { GatewayData } from '@/gateway-protocol/message';
import { hashOf } from '../../market/random-stream';
import type { AutoChild, AutoOrder } from '../exchange/auto-order';
import { isWorking, type Order } from '../exchange/order';

const CHILD_OFFSETS: Readonly<Record<Offset, string>> = {
  OPEN: 'OPEN',
  CLOSE: 'CLOSE',
  CLOSETODAY: 'TODAY',
  CLOSEYESTERDAY: 'YESTERDAY',
};

/** How far an order has come that the gateway has parted into several. */
export function autoOrderRow(order: AutoOrder, orders: readonly Order[]): GatewayData {
  const { parentId, terms, mode, children } = order;
  const sent = children.map((child) => ({
    child,
    order: orders.find(({ clientOrderId }) => clientOrderId === child.clientOrderId),
  }));
  const closing = sent.filter(({ child }) => child.offset !== 'OPEN');
  const opening = sent.find(({ child }) => child.offset === 'OPEN');
  const isDone = sent.every(({ order: part }) => !part || !isWorking(part));
  return {
    parent_id: parentId,
    payload_hash: hashOf(mode, JSON.stringify(terms)).toString(16),
    status: isDone ? 'COMPLETE' : 'WORKING',
    requested_volume: terms.volume,
    planned_close_volume: closing.reduce((sum, { child }) => sum + child.volume, 0),
    close_filled_volume: closing.reduce((sum, { order: part }) => sum + (part?.traded ?? 0), 0),
    open_submitted_volume: opening?.order?.volume ?? 0,
    open_filled_volume: opening?.order?.traded ?? 0,
    cancel_requested: false,
    close_items: closing.map(({ child, order: part }) => childRow(child, part)),
    open_item: opening ? childRow(opening.child, opening.order) : {},
  };
}

function childRow({ clientOrderId, offset, volume }: AutoChild, order: Order | undefined): GatewayData {
  return {
    child_id: clientOrderId,
    client_order_id: clientOrderId,
    offset: CHILD_OFFSETS[offset],
    volume,
    filled_volume: order?.traded ?? 0,
    submitted: order !== undefined,
    terminal: !order || !isWorking(order),
    submission_unknown: false,
  };
}
