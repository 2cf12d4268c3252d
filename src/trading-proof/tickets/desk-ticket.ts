import { findReplacementLimit } from '@/ctp-trading/orders/closable-lots';
import { CtpOrderRuntime } from '@/ctp-trading/orders/ctp-order-runtime';
import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { submitAmendOrder } from '@/renderer/shared/order-tickets/sending/submit-amendment';
import { submitCloseReplace } from '@/renderer/shared/order-tickets/sending/submit-close-replace';
import { submitNewOrders } from '@/renderer/shared/order-tickets/sending/submit-new-orders';
import type { TicketEnd } from '@/renderer/shared/order-tickets/sending/ticket-end';
import { findClosedPosition } from '@/renderer/shared/order-tickets/ticket/close-only';
import { findAmendOriginalOrder } from '@/renderer/shared/order-tickets/ticket/replaced-order';
import { checkTicket } from '@/renderer/shared/order-tickets/ticket/ticket-checks';
import type { OrderTicketDraft } from '@/renderer/shared/order-tickets/ticket/ticket-draft';
import type { LegOrder } from '@/renderer/shared/order-tickets/ticket/ticket-orders';
import {
  createTicketReducer,
  openTicketState,
  type TicketAction,
  type TicketState,
} from '@/renderer/shared/order-tickets/ticket/ticket-state';
import { selectCtpSessionState } from '@/renderer/shared/trading/state/session-state';
import type { DeskWindow } from '../desk-window';

/** A ticket that lies open in a window while the market goes on; the panel is all that it lacks. */
export class DeskTicket {
  readonly window: DeskWindow;
  /** It was opened to close a position: whatever it says, it must not open one. */
  readonly closes: boolean;
  #state: TicketState;

  constructor(window: DeskWindow, ticket: OrderTicketDraft, closes = false) {
    this.window = window;
    this.closes = closes;
    this.#state = openTicketState(ticket, this.#rules);
  }

  /** What the user sees. */
  get shown(): OrderTicketDraft {
    this.#follow();
    return this.#state.draft;
  }

  edit(change: (draft: OrderTicketDraft) => OrderTicketDraft): void {
    this.#dispatch({ type: 'edited', draft: change(this.shown) });
  }

  /** The orders that the confirm button would send; none while it is off. */
  get orders(): readonly LegOrder[] {
    const { state } = this.window;
    const { orders, refusal } = checkTicket(this.shown, {
      rules: this.#rules,
      hasLiveQuotes: hasLiveQuotes(state),
      pricedLegIds: this.#state.pricedLegIds,
      initialPrice: this.#original?.price ?? 0,
      original: this.#original,
      mostLots: this.#original && findReplacementLimit(this.#original, state),
      held: findClosedPosition(this.shown, state.positions),
    });
    return refusal === undefined ? orders : [];
  }

  /** Every order is told of in the moment in which it leaves the window. */
  async confirm(onPlace: (input: PlaceOrderInput, index: number) => PlaceOrderInput): Promise<TicketEnd> {
    const { window, orders, shown } = this;
    const readOrders = () => window.state.orders;
    if (shown.replaceCancelInput) {
      return submitAmendOrder(shown, {
        repriceOrder: (input) => window.invoke({ type: 'reprice-order', input }),
        readOrders,
      });
    }
    const inputs = orders.map(({ input }) => input);
    const runtime = new CtpOrderRuntime({
      placeOrder: (input) =>
        window.invoke({ type: 'place-order', input: onPlace(input, inputs.indexOf(input)) }),
      placeOrders: (legs) => window.invoke({ type: 'place-orders', inputs: legs.map(onPlace) }),
      queryOrderMarginPreview: (legs) => window.invoke({ type: 'query-order-margin-preview', inputs: legs }),
    });
    const submitMany = <Item extends LegOrder>(items: readonly Item[]) =>
      runtime.submitTicket(window.state, items);
    return submitNewOrders(orders, { submitMany: submitMany as never, readOrders });
  }

  replace({ candidate }: Extract<TicketEnd, { next: 'ask-to-replace' }>): Promise<TicketEnd> {
    const { window } = this;
    return submitCloseReplace(candidate, {
      repriceOrder: (input) => window.invoke({ type: 'reprice-order', input }),
      replaceCloseOrders: (input) => window.invoke({ type: 'replace-close-orders', input }),
      readOrders: () => window.state.orders,
    });
  }

  get #rules() {
    return { instruments: this.window.state.instruments };
  }

  get #original() {
    const { replaceCancelInput } = this.#state.draft;
    return replaceCancelInput && findAmendOriginalOrder(replaceCancelInput, this.window.state.orders);
  }

  /** As the panel does whenever the window hears of orders. */
  #follow(): void {
    const order = this.#original;
    const isKnown = selectCtpSessionState(this.window.state).status === 'ready';
    if (order && isKnown) this.#dispatch({ type: 'original-reported', order });
  }

  #dispatch(action: TicketAction): void {
    this.#state = createTicketReducer(this.#rules)(this.#state, action);
  }
}
