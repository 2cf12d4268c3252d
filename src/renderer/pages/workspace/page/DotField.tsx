import { useLayoutEffect, useRef } from 'react';
import { pixelRatioOf } from '@/charts/surface/pixel-ratio';
import { getCssVarColor } from '@/ui/colors';
import { useTarvikTheme } from '../../../ground/window/theme/use-tarvik-theme';
import { drawDotField } from './dot-field';

/** More device pixels would not be seen in dots of this size. */
const MAX_RATIO = 2;

/** The cells of the grid behind the widgets, while something is to be placed there. */
export function DotField() {
  const layer = useRef<HTMLDivElement>(null);
  const canvas = useRef<HTMLCanvasElement>(null);
  // Draws anew with the theme.
  useTarvikTheme();
  const color = getCssVarColor('--desk-dot');

  useLayoutEffect(() => {
    const area = layer.current;
    if (!area) return;
    const draw = () => {
      const context = canvas.current?.getContext('2d');
      const { clientWidth: width, clientHeight: height } = area;
      if (!canvas.current || !context || width <= 0 || height <= 0) return;
      const ratio = Math.min(pixelRatioOf(area), MAX_RATIO);
      canvas.current.width = Math.round(width * ratio);
      canvas.current.height = Math.round(height * ratio);
      drawDotField(context, { width, height }, ratio, color);
    };
    draw();
    const observer = new ResizeObserver(draw);
    observer.observe(area);
    return () => observer.disconnect();
  }, [color]);
  return (
    <div ref={layer} aria-hidden="true" className="pointer-events-none absolute inset-0">
      <canvas ref={canvas} className="absolute inset-0 size-full" />
    </div>
  );
}
