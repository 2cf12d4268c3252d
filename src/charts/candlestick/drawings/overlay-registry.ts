import type { Overlay, OverlayTemplate } from '../contract';
import { overlayClasses } from '../registries';
import { OverlayImp } from './overlay';
import { brush } from './templates/brush';
import { fibonacciLine } from './templates/fibonacci-line';
import { priceLine } from './templates/price-line';
import { trendLine } from './templates/trend-line';

/** From then on every chart can create drawings of that name. */
export function registerOverlay(template: OverlayTemplate): void {
  overlayClasses.set(template.name, OverlayImp.extend(template));
}

export const getOverlayInnerClass = (name: string): (new () => Overlay) | undefined =>
  overlayClasses.get(name);

/** Every chart has these. */
export function registerBuiltInOverlays(): void {
  for (const template of [brush, fibonacciLine, priceLine, trendLine]) registerOverlay(template);
}
