import type { ChainTable } from './chain-table';
import type { ChainHit } from './geometry';
import { findAgain, firstCell, moveHorizontally, moveVertically } from './keyboard';

const ARROWS: Readonly<Record<string, (table: ChainTable, hit: ChainHit) => ChainHit>> = {
  ArrowUp: (table, hit) => moveVertically(table, hit, -1),
  ArrowDown: (table, hit) => moveVertically(table, hit, 1),
  ArrowLeft: (table, hit) => moveHorizontally(hit, -1, table.callColumns.length),
  ArrowRight: (table, hit) => moveHorizontally(hit, 1, table.callColumns.length),
};

/**
 * The cell that the keys are on. They go on from where the user has clicked, and he must see that before one of them
 * picks a price: the first key after a click only shows the cell.
 */
export class ChainCursor {
  #cell: ChainHit | null = null;
  #isShown = false;

  get shown(): ChainHit | null {
    return this.#isShown ? this.#cell : null;
  }

  click(hit: ChainHit | null): void {
    this.#isShown = false;
    if (hit) this.#cell = hit;
  }

  /** The table's rows have moved. */
  follow(before: ChainTable, now: ChainTable): void {
    this.#cell &&= findAgain(this.#cell, before, now);
  }

  /** Yields whether the key acts on the cell; undefined for a key that means nothing here. */
  press(key: string, table: ChainTable, firstRow: number): 'shown' | 'acts' | undefined {
    const move = ARROWS[key];
    if (!move && key !== 'Enter' && key !== ' ') return undefined;
    const cell = this.#cell ?? firstCell(table, firstRow);
    if (!cell) return undefined;
    const begins = !this.#isShown && (this.#cell !== null || !move);
    this.#isShown = true;
    this.#cell = begins || !move ? cell : move(table, cell);
    return begins || move ? 'shown' : 'acts';
  }
}
