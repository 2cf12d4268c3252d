import { type Bounding, emptyBounding } from '../bar';
import { UpdateLevel, type WidgetName } from '../constants';
import type { Pane, Widget } from '../contract';
import { Eventful } from '../eventful';

/** A rectangle of a pane with an element of its own. */
export abstract class WidgetImp<Owner extends Pane = Pane> extends Eventful implements Widget {
  readonly #pane: Owner;
  readonly #container = document.createElement('div');
  readonly #bounding = emptyBounding();
  #cursor = 'crosshair';
  #forceCursor: string | null = null;

  constructor(rootContainer: HTMLElement, pane: Owner) {
    super();
    this.#pane = pane;
    rootContainer.append(this.#container);
  }

  abstract getName(): WidgetName;
  protected abstract updateImp(level: UpdateLevel): void;

  getPane(): Owner {
    return this.#pane;
  }

  getContainer(): HTMLElement {
    return this.#container;
  }

  getBounding(): Readonly<Bounding> {
    return this.#bounding;
  }

  setBounding(bounding: Partial<Bounding>): this {
    Object.assign(this.#bounding, bounding);
    return this;
  }

  setCursor(cursor: string): void {
    if (this.#forceCursor !== null || cursor === this.#cursor) return;
    this.#cursor = cursor;
    this.#container.style.cursor = cursor;
  }

  setForceCursor(cursor: string | null): void {
    if (cursor === this.#forceCursor) return;
    this.#forceCursor = cursor;
    this.#container.style.cursor = cursor ?? this.#cursor;
  }

  getForceCursor(): string | null {
    return this.#forceCursor;
  }

  update(level: UpdateLevel = UpdateLevel.Drawer): void {
    this.updateImp(level);
  }

  destroy(): void {
    this.#container.remove();
  }
}
