import type { ProtocolAdapter } from '../adapter/protocol-adapter';

/** Remembers which window holds which batch open: one that dies would hold the account's queries back for good. */
export class StrategyBatches {
  private readonly adapter: ProtocolAdapter;
  private readonly senders = new Map<string, number>();

  constructor(adapter: ProtocolAdapter) {
    this.adapter = adapter;
  }

  begin(senderId: number, batchId: string): void {
    this.senders.set(batchId, senderId);
    this.adapter.beginStrategyBatch(batchId);
  }

  end(batchId: string): void {
    this.senders.delete(batchId);
    this.adapter.endStrategyBatch(batchId);
  }

  clearSender(senderId: number): void {
    for (const [batchId, sender] of this.senders) {
      if (sender === senderId) this.end(batchId);
    }
  }
}
