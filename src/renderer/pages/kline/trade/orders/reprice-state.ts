import type { Order } from '@/ctp-trading/records/order';

/** A working order on its way to another price. */
export interface RepricePreview {
  /** As it was when the drag began; it may have traded since. */
  readonly order: Order;
  /** The price that is shown, and sent. */
  readonly price: number;
  readonly priceStep: number;
}

export type RepriceState =
  | { readonly phase: 'idle' }
  | { readonly phase: 'dragging' | 'confirming' | 'submitting'; readonly preview: RepricePreview };

export type RepriceAction =
  | { readonly type: 'drag'; readonly preview: RepricePreview }
  | { readonly type: 'drop' | 'confirm' | 'give-up' | 'complete' };

export const IDLE: RepriceState = { phase: 'idle' };

/** The exchange takes no change to the price that an order has. */
const isOtherPrice = ({ order, price, priceStep }: RepricePreview) =>
  Math.abs(price - order.price) >= priceStep / 2;

export function reduceChartOpenOrderRepricePreview(state: RepriceState, action: RepriceAction): RepriceState {
  switch (action.type) {
    case 'drag':
      return { phase: 'dragging', preview: action.preview };
    case 'drop':
      return state.phase === 'dragging' && isOtherPrice(state.preview)
        ? { phase: 'confirming', preview: state.preview }
        : IDLE;
    case 'confirm':
      return state.phase === 'confirming' ? { phase: 'submitting', preview: state.preview } : state;
    case 'give-up':
      // What is under way can't be taken back, and the old order's end is a part of it.
      return state.phase === 'submitting' ? state : IDLE;
    case 'complete':
      return IDLE;
  }
}
