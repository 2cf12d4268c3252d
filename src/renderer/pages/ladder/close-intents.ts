import type { OrderSide } from '@/strategy-core/legs/leg-types';

/**
 * Names for orders that the gateway parts into closing and opening. As long as nobody knows what became of an order, an
 * equal one has the same name: the gateway then knows it, and closes nothing twice.
 */
export class CloseIntents {
  #current: { readonly id: string; readonly side: OrderSide; readonly price: number } | undefined;

  /** `isKnown` tells whether the gateway has reported the order of that name. */
  idFor(side: OrderSide, price: number, isKnown: (id: string) => boolean = () => false): string {
    const current = this.#current;
    if (current?.side === side && current.price === price && !isKnown(current.id)) return current.id;
    const id = crypto.randomUUID();
    this.#current = { id, side, price };
    return id;
  }

  /** The order has been taken or refused: an equal one is another one. */
  settle(id: string): void {
    if (this.#current?.id === id) this.#current = undefined;
  }
}
