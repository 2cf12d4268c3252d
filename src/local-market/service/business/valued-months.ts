import { setImmediate as nextTurn } from 'node:timers/promises';
import type { OptionChain } from '../../market/options/option-quote';
import type { OptionSeries } from '../../market/options/series';
import { type ContractValue, contractValues } from './contract-values';
import type { Snapshot } from './snapshot';

export interface ValuedMonth {
  series: OptionSeries;
  chain: OptionChain;
  values: ContractValue[];
}

/** Readers of a snapshot ask for several of its sides, one after the other. */
const KEPT_SNAPSHOTS = 2;

/** The worth of all contracts at a full minute, worked out once. */
export class ValuedMonths {
  readonly #snapshots = new Map<string, Map<string, ValuedMonth>>();

  of({ id, view }: Snapshot, series: OptionSeries): ValuedMonth {
    let months = this.#snapshots.get(id);
    if (!months) {
      months = new Map();
      this.#snapshots.set(id, months);
      for (const oldest of this.#snapshots.keys()) {
        if (this.#snapshots.size > KEPT_SNAPSHOTS) this.#snapshots.delete(oldest);
      }
    }
    let month = months.get(series.id);
    if (!month) {
      const chain = view.market.chain(series, view.at);
      month = { series, chain, values: contractValues(chain) };
      months.set(series.id, month);
    }
    return month;
  }

  /** The whole market takes a while: others get their answers in between. */
  async all(snapshot: Snapshot, list: readonly OptionSeries[]): Promise<ValuedMonth[]> {
    const months: ValuedMonth[] = [];
    for (const series of list) {
      months.push(this.of(snapshot, series));
      await nextTurn();
    }
    return months;
  }
}
