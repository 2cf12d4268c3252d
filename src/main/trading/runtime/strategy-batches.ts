import type { ProtocolAdapter } from '../adapter/protocol-adapter';

/** Remembers which window holds which batch open: one that dies would hold the account's queries back for good. */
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
  requireGoing(senderId: number): void {
    const isStopped = [...this.#stopped].some((batchId) => this.#senders.get(batchId) === senderId);
    if (isStopped) throw new Error('已全部撤单，该批委托的其余部分未发出');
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
