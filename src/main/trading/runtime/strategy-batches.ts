import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { ProtocolAdapter } from '../adapter/protocol-adapter';

/** Remembers which window holds which batch open: one that dies would hold the queries for its orders back for good. */
export class StrategyBatches {
  readonly #adapter: ProtocolAdapter;
  readonly #senders = new Map<string, number>();
  /** Batches that were open when the user cancelled all orders: he means what has not been sent yet, too. */
  readonly #stopped = new Set<string>();

  constructor(adapter: ProtocolAdapter) {
    this.#adapter = adapter;
  }

  begin(senderId: number, batchId: string): void {
    this.#senders.set(batchId, senderId);
    this.#adapter.beginStrategyBatch(batchId);
  }

  stopAll(): void {
    for (const batchId of this.#senders.keys()) this.#stopped.add(batchId);
  }

  /** Fails for the rest of a batch that was stopped. */
  admit({ batchId, clientOrderId }: Pick<PlaceOrderInput, 'batchId' | 'clientOrderId'>): void {
    if (!batchId) return;
    if (this.#stopped.has(batchId)) throw new Error('已全部撤单，该批委托的其余部分未发出');
    if (clientOrderId) this.#adapter.noteBatchOrder(batchId, clientOrderId);
  }

  end(batchId: string): void {
    this.#senders.delete(batchId);
    this.#stopped.delete(batchId);
    this.#adapter.endStrategyBatch(batchId);
  }

  clearSender(senderId: number): void {
    for (const [batchId, sender] of this.#senders) {
      if (sender === senderId) this.end(batchId);
    }
  }
}
