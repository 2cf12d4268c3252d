import { vi } from 'vitest';
import type { ChartImp } from '@/charts/candlestick/chart';

/** 400 pixels from a price down: two for each price step. */
export function stillChart(top: number): ChartImp {
  const axis = {
    getRange: () => ({ from: top - 200, to: top }),
    toPixels: () => (price: number) => (top - price) * 2,
  };
  return {
    getSize: () => ({ left: 0, top: 0, width: 600, height: 400, right: 64 }),
    getDrawPaneById: () => ({ getYAxisComponentById: () => axis }),
    convertFromPixel: ({ y = 0 }) => ({ value: top - y / 2 }),
  } as unknown as ChartImp;
}

export const STILL_CHART = stillChart(3600);

export const MOUSE = { pointerId: 1, pointerType: 'mouse', button: 0 };

/** The mouse near a price, but not quite on it. */
export const mouseAt = (price: number) => ({ ...MOUSE, clientY: (3600 - price) * 2 + 0.6 });

/** The test's page knows no captures. */
export function allowCaptures(): void {
  const captures = HTMLElement.prototype as Partial<HTMLElement>;
  vi.spyOn(captures as HTMLElement, 'setPointerCapture').mockReturnValue();
  vi.spyOn(captures as HTMLElement, 'hasPointerCapture').mockReturnValue(false);
}
