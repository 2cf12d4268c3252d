export type PointerKind = 'mouse' | 'pen' | 'touch';
type Place = { x: number; y: number };
type TrackedPointer = Place & {
  readonly id: number;
  /** Time stamp of its latest event. */
  t: number;
  readonly pointerType: PointerKind;
};

/** The pointers that are down, in the order in which they came. Two of them pinch; further ones don't count. */
export class PointerTracker {
  readonly #pointers = new Map<number, TrackedPointer>();

  get size(): number {
    return this.#pointers.size;
  }

  /** Adds a pointer or moves it; it stays what it was when it went down. */
  upsert(id: number, x: number, y: number, t: number, pointerType: PointerKind): TrackedPointer {
    const known = this.#pointers.get(id);
    if (known) return Object.assign(known, { x, y, t });
    const pointer = { id, x, y, t, pointerType };
    this.#pointers.set(id, pointer);
    return pointer;
  }

  remove(id: number): boolean {
    return this.#pointers.delete(id);
  }

  clear(): void {
    this.#pointers.clear();
  }

  get(id: number): TrackedPointer | undefined {
    return this.#pointers.get(id);
  }

  list(): TrackedPointer[] {
    return [...this.#pointers.values()];
  }

  primary(): TrackedPointer | undefined {
    return this.list()[0];
  }

  /** Between the first two; 0 with fewer. */
  span(): number {
    const [first, second] = this.list();
    return first && second ? Math.hypot(first.x - second.x, first.y - second.y) : 0;
  }

  centroid(): Place | undefined {
    const [first, second] = this.list();
    if (!first) return undefined;
    const { x, y } = second ?? first;
    return { x: (first.x + x) / 2, y: (first.y + y) / 2 };
  }
}
