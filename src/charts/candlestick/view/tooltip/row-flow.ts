import type { Coordinate } from '../../bar';

/** Places items side by side and begins a new row where one no longer fits. None is ever cut. */
export class RowFlow {
  readonly #left: number;
  readonly #maxWidth: number;
  #x: number;
  #y: number;
  #height = 0;

  constructor(left: number, top: number, maxWidth: number) {
    this.#left = left;
    this.#maxWidth = maxWidth;
    this.#x = left;
    this.#y = top;
  }

  place(width: number, height: number): Coordinate {
    if (this.#x + width > this.#maxWidth) {
      this.#x = this.#left;
      this.#y += this.#height;
      this.#height = height;
    } else {
      this.#height = Math.max(this.#height, height);
    }
    const place = { x: this.#x, y: this.#y };
    this.#x += width;
    return place;
  }

  get bottom(): number {
    return this.#y + this.#height;
  }
}
