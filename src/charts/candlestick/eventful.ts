/** Pointer events as they travel from the chart to the figure under the pointer. */
export type PointerEventName =
  | 'mouseDownEvent'
  | 'mouseMoveEvent'
  | 'pressedMouseMoveEvent'
  | 'mouseUpEvent'
  | 'mouseClickEvent'
  | 'mouseRightClickEvent'
  | 'mouseDoubleClickEvent'
  | 'mouseEnterEvent'
  | 'mouseLeaveEvent';

/** Places in the page's own pixels, whatever the content zoom. */
export type ChartPointerEvent = {
  /** Within the widget that handles it. */
  x: number;
  y: number;
  /** From the page's edge. */
  fromPageLeft: number;
  fromPageTop: number;
  preventDefault?: () => void;
};

/** True: consumed, nobody else gets to see it. */
type PointerHandler = (event: ChartPointerEvent) => boolean;
export type PointerHandlers = Partial<Record<PointerEventName, PointerHandler>>;

/** What can stand under the pointer: a widget, its views, their figures. */
export class Eventful {
  #handlers: PointerHandlers | undefined;
  #children: Eventful[] = [];

  registerEvent(name: PointerEventName, handler: PointerHandler): this {
    this.#handlers ??= {};
    this.#handlers[name] = handler;
    return this;
  }

  /** Runs this node's own handler alone. */
  onEvent(name: PointerEventName, event: ChartPointerEvent): boolean {
    return this.#handlers?.[name]?.(event) ?? false;
  }

  /** A later child lies above the earlier ones. */
  addChild(child: Eventful): void {
    this.#children.push(child);
  }

  clear(): void {
    if (this.#children.length > 0) this.#children = [];
  }

  checkEventOn(_event: ChartPointerEvent): boolean {
    return true;
  }

  /** Offers the event to the children from the top down, then to this node. The first that consumes it ends it. */
  dispatchEvent(name: PointerEventName, event: ChartPointerEvent): boolean {
    const children = this.#children;
    for (let at = children.length - 1; at >= 0; at--) {
      const child = children[at]!;
      if (!child.checkEventOn(event) || !child.dispatchEvent(name, event)) continue;
      this.consumedByChild(name, event, children.slice(0, at));
      return true;
    }
    return this.onEvent(name, event);
  }

  /** A child took the event; those beneath it did not get to see it. */
  protected consumedByChild(_name: PointerEventName, _event: ChartPointerEvent, _beneath: Eventful[]): void {}
}
