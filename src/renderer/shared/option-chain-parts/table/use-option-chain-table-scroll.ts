import { type RefCallback, useLayoutEffect, useMemo, useReducer, useState } from 'react';
import type { ChainBodyHandle } from './CanvasOptionChainBody';
import { type SliderHandle, TableScroll } from './table-scroll';

interface ScrollRequest {
  /** `getOptionChainContentWidth` of the columns of one side. */
  readonly contentWidth: number;
  /** Whether the host shows a table. */
  readonly enabled: boolean;
  /** Another text brings the columns back to where they began: product, order of the strikes, month. */
  readonly resetToken: string;
  /** The month on the screen, or nothing. */
  readonly viewportToken: string | null | undefined;
}

/** Goes into the refs of the parts of a chain's table, all of which the host places. */
export interface TableScrollController {
  /** The host's vertical scroller; its first child is the `OptionChainHeader`. */
  readonly rootRef: RefCallback<HTMLElement>;
  readonly bodyRef: RefCallback<HTMLElement>;
  readonly callViewportRef: RefCallback<HTMLElement>;
  readonly callHeaderRef: RefCallback<HTMLElement>;
  readonly putHeaderRef: RefCallback<HTMLElement>;
  readonly canvasRef: RefCallback<ChainBodyHandle>;
  readonly sliderRef: RefCallback<SliderHandle>;
  readonly maxOffsetX: number;
  readonly setOffsetX: (next: number) => void;
  /** Brings a row to the middle; false while it can't. */
  readonly scrollToUnderlying: (rowIndex: number) => boolean;
  readonly revealRow: (rowIndex: number) => void;
}

export function useOptionChainTableScroll(request: ScrollRequest): TableScrollController {
  const { contentWidth, enabled, resetToken, viewportToken } = request;
  const [, render] = useReducer((count: number) => count + 1, 0);
  const [scroll] = useState(() => new TableScroll(render));

  // biome-ignore lint/correctness/useExhaustiveDependencies: the tokens say when to begin anew
  useLayoutEffect(() => {
    scroll.offsetX = 0;
  }, [scroll, resetToken, viewportToken]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the tokens say when to begin anew
  useLayoutEffect(() => {
    scroll.contentWidth = contentWidth;
    scroll.enabled = enabled;
    scroll.measure();
  }, [scroll, contentWidth, enabled, resetToken, viewportToken]);

  const refs = useMemo(() => refsOf(scroll), [scroll]);
  const { maxOffsetX } = scroll;
  return useMemo(() => ({ ...refs, maxOffsetX }), [refs, maxOffsetX]);
}

function refsOf(scroll: TableScroll): Omit<TableScrollController, 'maxOffsetX'> {
  const hold =
    <Name extends 'slider' | 'callHeader' | 'putHeader'>(name: Name): RefCallback<TableScroll[Name]> =>
    (part) => {
      scroll[name] = part as TableScroll[Name];
    };
  const attach =
    <Part>(take: (part: Part) => () => void): RefCallback<Part> =>
    (part) =>
      part ? take(part) : undefined;
  return {
    rootRef: attach((root) => scroll.attachRoot(root)),
    bodyRef: attach((body) => scroll.attachBody(body)),
    callViewportRef: attach((viewport) => scroll.attachCallViewport(viewport)),
    canvasRef: attach((canvas) => scroll.attachCanvas(canvas)),
    callHeaderRef: hold('callHeader'),
    putHeaderRef: hold('putHeader'),
    sliderRef: hold('slider'),
    setOffsetX: scroll.setOffsetX,
    scrollToUnderlying: scroll.scrollToUnderlying,
    revealRow: scroll.revealRow,
  };
}
