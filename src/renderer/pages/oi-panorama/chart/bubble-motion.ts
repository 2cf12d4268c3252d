import { between, type Shape } from './bubble-layout';
import type { Bubble } from './bubbles';

interface Body {
  bubble: Bubble;
  from: Shape;
  to: Shape;
}

interface Placed {
  readonly bubble: Bubble;
  readonly shape: Shape;
}

type Shapes = ReadonlyMap<string, Shape>;

const easeOut = (share: number) => 1 - (1 - share) ** 3;

/** Bubbles on their way to where they belong. */
export class BubbleMotion {
  #bodies: Body[] = [];
  #startedAt = 0;
  #duration = 0;

  /** Each sets out from where it is; `entryOf` says where a new one comes from. */
  start(bubbles: readonly Bubble[], shapes: Shapes, entryOf: (to: Shape) => Shape, duration: number): void {
    const now = new Map(this.getPlaced().map(({ bubble, shape }) => [bubble.id, shape]));
    this.#bodies = bubbles.map((bubble) => {
      const to = shapes.get(bubble.id)!;
      return { bubble, from: now.get(bubble.id) ?? entryOf(to), to };
    });
    this.#startedAt = performance.now();
    this.#duration = duration;
  }

  /** Changes where they are going; none sets out anew. */
  redirect(layOut: (bubbles: readonly Bubble[]) => Shapes): void {
    const shapes = layOut(this.#bodies.map(({ bubble }) => bubble));
    this.#bodies = this.#bodies.map((body) => ({ ...body, to: shapes.get(body.bubble.id)! }));
  }

  isOver(): boolean {
    return this.#progress() === 1;
  }

  getPlaced(): Placed[] {
    const progress = this.#progress();
    return this.#bodies.map(({ bubble, from, to }) => ({
      bubble,
      shape: progress === 1 ? to : between(from, to, progress),
    }));
  }

  #progress(): number {
    const elapsed = performance.now() - this.#startedAt;
    return elapsed >= this.#duration ? 1 : easeOut(elapsed / this.#duration);
  }
}
