import { setImmediate as nextTurn } from 'node:timers/promises';
import type { GatewayData } from '@/gateway-protocol/message';
import type { Contract } from '../contracts/contract';
import type { Counter } from '../counter';
import { instrumentRow, productRow } from './catalogue-rows';
import type { Push } from './reply';

/** Few enough frames for the client, which takes in the whole list with each, and small enough not to stall. */
const BATCH_SIZE = 4000;

export interface InstrumentQuery {
  readonly phase: 'bootstrap' | 'background';
  readonly sessionGeneration: number;
  readonly isWanted: () => boolean;
}

/** What can be traded, and where. */
export class CatalogueFeed {
  readonly #counter: Counter;

  constructor(counter: Counter) {
    this.#counter = counter;
  }

  pushExchanges(push: Push): void {
    const { market, contracts } = this.#counter;
    const listed = new Set(contracts.products.map(({ exchange }) => exchange));
    const items = market.exchanges
      .filter(({ code }) => listed.has(code))
      .map(({ code, name }) => ({ exchange_id: code, exchange_name: name }));
    push('exchange.list', { items });
  }

  async pushProducts(push: Push): Promise<void> {
    const items: GatewayData[] = [];
    for await (const contracts of this.#contractsByProduct()) {
      const outright = contracts.filter(({ kind }) => kind !== 'spread');
      const products = new Map(outright.map((contract) => [contract.productId, contract]));
      items.push(...[...products.values()].map(productRow));
    }
    push('product.list', { items });
  }

  /** Thousands of rows: others get their turn between the batches. */
  async pushInstruments(push: Push, query: InstrumentQuery): Promise<void> {
    const all: Contract[] = [];
    for await (const contracts of this.#contractsByProduct()) all.push(...contracts);
    for (let offset = 0; offset < all.length; offset += BATCH_SIZE) {
      if (!query.isWanted()) return;
      const end = offset + BATCH_SIZE;
      push('instrument.list', {
        items: all.slice(offset, end).map(instrumentRow),
        batch_offset: offset,
        count: all.length,
        source: 'query',
        query_phase: query.phase,
        session_generation: query.sessionGeneration,
        is_last: end >= all.length,
      });
      await nextTurn();
    }
  }

  /** The first time in a trading day, a product takes a moment. */
  async *#contractsByProduct(): AsyncGenerator<Contract[]> {
    const { contracts, now } = this.#counter;
    const at = now();
    for (const product of contracts.products) {
      yield [...contracts.ofProduct(product, at).values()];
      await nextTurn();
    }
  }
}
