import type { QueryType } from '@/ctp-trading/vocabulary/query-types';
import type { AdapterContext } from './adapter-context';

/**
 * While the gateway reconciles its records with the broker's, the answers to its own queries pass by here.
 * The queue is told of an answer's end only afterwards.
 */
export class ReconciliationHold {
  readonly #context: AdapterContext;
  #isPending = false;
  readonly #held = new Set<QueryType>();

  constructor(context: AdapterContext) {
    this.#context = context;
  }

  /** True while the reconciliation runs: the answer has ended, but its query has not. */
  holdBack(type: QueryType): boolean {
    if (this.#isPending) this.#held.add(type);
    return this.#isPending;
  }

  update(isPending: boolean): void {
    this.#isPending = isPending;
    if (isPending) return;
    const { queries, metadataQueries } = this.#context;
    for (const type of this.#held) {
      if (queries.isWaitingFor(type)) queries.onQueryDone(type);
    }
    this.#held.clear();
    // The gateway has left the broker's front.
    queries.resume();
    metadataQueries?.resume();
  }

  reset(): void {
    this.#isPending = false;
    this.#held.clear();
  }
}
