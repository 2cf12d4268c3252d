import { type RefObject, useLayoutEffect, useMemo, useState } from 'react';
import { textWidth } from '@/charts/surface/text-width';
import type { ChartBox } from './chart-frame';

export const FONT_SIZE = 12;

const atLeastOne = (size: unknown) => {
  const number = Number(size);
  return Number.isFinite(number) ? Math.max(1, number) : 1;
};

interface Rendered {
  width: number;
  height: number;
  fontFamily: string;
}

/** The application's, once a chart has been drawn: the next ones then are right at once, without a second drawing. */
let usualFont = 'sans-serif';

/** The box of a chart that was laid out for one size and fills an element of another. */
export function useChartBox(
  element: RefObject<HTMLElement | null>,
  containerWidth: number,
  containerHeight: number,
): ChartBox {
  const width = atLeastOne(containerWidth);
  const height = atLeastOne(containerHeight);
  const [rendered, setRendered] = useState<Rendered>({ width, height, fontFamily: usualFont });

  useLayoutEffect(() => {
    const target = element.current;
    if (!target) return;
    const measure = () => {
      const next = {
        width: target.offsetWidth,
        height: target.offsetHeight,
        fontFamily: getComputedStyle(target).fontFamily || 'sans-serif',
      };
      usualFont = next.fontFamily;
      setRendered((last) => (isSame(last, next) ? last : next));
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(target);
    return () => observer.disconnect();
  }, [element]);

  return useMemo(() => {
    const font = `${FONT_SIZE}px ${rendered.fontFamily}`;
    return {
      width,
      height,
      scaleX: (rendered.width || width) / width,
      scaleY: (rendered.height || height) / height,
      measureText: (text, bold = false) => textWidth(text, bold ? `bold ${font}` : font),
    };
  }, [width, height, rendered]);
}

const isSame = (a: Rendered, b: Rendered) =>
  a.width === b.width && a.height === b.height && a.fontFamily === b.fontFamily;
