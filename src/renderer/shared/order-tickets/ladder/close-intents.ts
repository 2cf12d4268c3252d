import type { OrderSide } from '@/strategy-core/legs/leg-types';

/**
 * Names for orders that the gateway parts into closing and opening. The same order sent again, after a failure or
 * without an answer, has the same name: the gateway then knows it, and closes nothing twice.
 */
export class CloseIntents {
  #current: { readonly id: string; readonly side: OrderSide; readonly price: number } | undefined;

  idFor(side: OrderSide, price: number): string {
    if (this.#current?.side !== side || this.#current.price !== price) {
      this.#current = { id: crypto.randomUUID(), side, price };
    }
    return this.#current.id;
  }

  /** The order has been taken: an equal one is another one. */
  accept(id: string): void {
    if (this.#current?.id === id) this.#current = undefined;
  }
}
