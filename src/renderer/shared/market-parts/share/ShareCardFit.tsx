import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { SHARE_CARD_WIDTH } from './ShareCard';

const SMALLEST_SCALE = 0.2;

interface Room {
  readonly width: number;
  readonly height: number;
}

function fitScale(free: Room, width: number, cardHeight: number): number {
  if (cardHeight === 0) return 1;
  return Math.max(Math.min(1, free.width / width, free.height / cardHeight), SMALLEST_SCALE);
}

const pixels = (length: string) => Number.parseFloat(length) || 0;

/** What the column has left beside its other children. */
function freeRoom(column: HTMLElement, own: HTMLElement): Room {
  const style = getComputedStyle(column);
  const gap = pixels(style.rowGap);
  let height = column.clientHeight - pixels(style.paddingTop) - pixels(style.paddingBottom);
  for (const sibling of column.children) {
    const isFree = ['absolute', 'fixed'].includes(getComputedStyle(sibling).position);
    if (sibling !== own && !isFree) height -= (sibling as HTMLElement).offsetHeight + gap;
  }
  return { width: column.clientWidth - pixels(style.paddingLeft) - pixels(style.paddingRight), height };
}

/** A card, as large as its column allows; hidden until it has been measured. */
export function ShareCardFit({
  width = SHARE_CARD_WIDTH,
  children,
}: {
  width?: number;
  children: ReactNode;
}) {
  const outerRef = useRef<HTMLDivElement>(null);
  const innerRef = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const [outer, inner] = [outerRef.current, innerRef.current];
    const column = outer?.parentElement;
    if (!outer || !inner || !column) return;
    const measure = () => {
      const scale = fitScale(freeRoom(column, outer), width, inner.offsetHeight);
      outer.style.width = `${width * scale}px`;
      outer.style.height = `${inner.offsetHeight * scale}px`;
      outer.style.visibility = 'visible';
      inner.style.transform = scale === 1 ? '' : `scale(${scale})`;
    };
    const sizes = new ResizeObserver(measure);
    const watch = () => {
      sizes.disconnect();
      for (const element of [column, inner, ...column.children])
        if (element !== outer) sizes.observe(element);
      measure();
    };
    const children = new MutationObserver(watch);
    children.observe(column, { childList: true });
    watch();
    return () => {
      sizes.disconnect();
      children.disconnect();
    };
  }, [width]);

  return (
    <div ref={outerRef} className="shrink-0" style={{ width, visibility: 'hidden' }}>
      <div ref={innerRef} className="origin-top-left" style={{ width }}>
        {children}
      </div>
    </div>
  );
}
