import type { Locator, Page } from 'playwright-core';

export interface Place {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

/** A frame of the desk as the grid holds it and as it lies on the screen, both in cells. */
export interface Frame extends Place {
  readonly id: string;
  readonly members: readonly string[];
  readonly seen: Place;
}

type Point = readonly [x: number, y: number];

/** How a drag goes on its way, before the button is let go. */
type Interlude = () => Promise<unknown>;

/** The user's hand on the desk: everything is done with real mouse events. */
export class DeskMouse {
  readonly #page: Page;
  readonly #grid: Locator;

  constructor(page: Page) {
    this.#page = page;
    this.#grid = page.locator('.workspace-grid-stack');
  }

  /** In the order in which the tab holds them, once they have come to rest. */
  async frames(): Promise<Frame[]> {
    await this.#grid.evaluate(async (grid) => {
      await new Promise(requestAnimationFrame);
      const slides = grid.getAnimations({ subtree: true }).filter((each) => each instanceof CSSTransition);
      await Promise.allSettled(slides.map((slide) => slide.finished));
    });
    const all = await boxOf(this.#grid);
    const items = await this.#grid.locator('> .grid-stack-item[gs-id]').all();
    return Promise.all(
      items.map(async (item) => {
        const { x, y, width, height } = await boxOf(item);
        const [across, down] = [24 / all.width, 24 / all.height];
        const seen = { x: (x - all.x) * across, y: (y - all.y) * down, w: width * across, h: height * down };
        return { ...(await item.evaluate(readFrame)), seen };
      }),
    );
  }

  /** Moves a frame by so many cells; a group by the free part of its bar. */
  async move(id: string, way: Point, interlude?: Interlude): Promise<void> {
    const bar = this.#item(id).locator('.widget-titlebar, .widget-group-move-handle').first();
    const { x, y, width, height } = await boxOf(bar);
    const isGroup = await bar.evaluate((element) => element.matches('.widget-group-move-handle'));
    await this.#drag([x + width * (isGroup ? 0.82 : 0.55), y + height / 2], way, interlude);
  }

  /** Pulls at an edge or corner: "e", "nw" … */
  async resize(id: string, edge: string, way: Point, interlude?: Interlude): Promise<void> {
    const { x, y, width, height } = await boxOf(this.#item(id));
    const at = (start: number, size: number, low: string, high: string) =>
      edge.includes(low) ? start + 3 : edge.includes(high) ? start + size - 3 : start + size / 2;
    const from = [at(x, width, 'w', 'e'), at(y, height, 'n', 's')] as const;
    // The handles are there while the pointer is over the frame.
    await this.#page.mouse.move(x + width / 2, y + height / 2);
    await this.#drag(from, way, interlude);
  }

  /** Drags a member of a group by its tab. */
  async pullOut(memberId: string, way: Point, interlude?: Interlude): Promise<void> {
    const { x, y, height } = await boxOf(this.tab(memberId));
    await this.#drag([x + 8, y + height / 2], way, interlude);
  }

  tab(memberId: string): Locator {
    return this.#page.locator(`.widget-group-tab[data-widget-id="${memberId}"]`);
  }

  #item(id: string): Locator {
    return this.#grid.locator(`> .grid-stack-item[gs-id="${id}"]`);
  }

  async #drag([x, y]: Point, [columns, rows]: Point, interlude?: Interlude): Promise<void> {
    const { mouse } = this.#page;
    const { width, height } = await boxOf(this.#grid);
    const [dx, dy] = [(columns * width) / 24, (rows * height) / 24];
    await mouse.move(x, y);
    await mouse.down();
    for (const part of [0.1, 0.4, 0.7, 1]) await mouse.move(x + dx * part, y + dy * part);
    if (interlude) {
      await interlude();
      await mouse.move(x + dx + 1, y + dy + 1);
    }
    await mouse.up();
  }
}

/** Runs in the page. */
function readFrame(item: Element): Omit<Frame, 'seen'> {
  const cells = (name: string, missing: number) => Number(item.getAttribute(`gs-${name}`) ?? missing);
  const slots = [...item.querySelectorAll('.group-nested-item')];
  return {
    id: item.getAttribute('gs-id') ?? '',
    members: slots.map((slot) => slot.getAttribute('gs-id') ?? ''),
    x: cells('x', 0),
    y: cells('y', 0),
    w: cells('w', 1),
    h: cells('h', 1),
  };
}

async function boxOf(locator: Locator) {
  const box = await locator.boundingBox();
  if (!box) throw new Error(`Not on the screen: ${locator}`);
  return box;
}
