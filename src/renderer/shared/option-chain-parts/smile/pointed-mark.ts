import type { Point } from '@/ui/page-scale';
import { REACTION_MS } from '../../../ground/window/stray-input';

/**
 * Triangles and bars move with the market. A click counts only for the one that the user has pointed at: what has come
 * under a resting pointer takes none until the pointer has moved, and none at once.
 */
export class PointedMark<Mark> {
  readonly #findAt: (place: Point) => Mark | undefined;
  #place: Point | undefined;
  #mark: Mark | undefined;
  #isPointedAt = false;
  #cameAt = Number.NEGATIVE_INFINITY;

  constructor(findAt: (place: Point) => Mark | undefined) {
    this.#findAt = findAt;
  }

  /** The pointer has moved, or left. */
  move(place: Point | undefined): void {
    this.#place = place;
    const mark = place && this.#findAt(place);
    if (mark !== this.#mark) this.#cameAt = Number.NEGATIVE_INFINITY;
    this.#mark = mark;
    this.#isPointedAt = true;
  }

  /** The marks have moved. Yields whether another one, or none, lies under the pointer since. */
  redrawn(): boolean {
    const mark = this.#place && this.#findAt(this.#place);
    if (mark === this.#mark) return false;
    this.#mark = mark;
    this.#isPointedAt = false;
    this.#cameAt = performance.now();
    return true;
  }

  takesClick(): boolean {
    return this.#isPointedAt && performance.now() - this.#cameAt >= REACTION_MS;
  }
}
