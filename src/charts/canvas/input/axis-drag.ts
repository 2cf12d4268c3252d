import { InvalidationMask } from '../invalidation-mask';
import type { InteractionHost } from './interaction-host';
import type { PointerParty, PointerPlace } from './pointer-party';

/** The price scale under a pointer on an axis, if it can be dragged. */
export function draggableScaleAt(host: InteractionHost, { x, y }: PointerPlace): string | undefined {
  if (!host.interaction.handleScale.axisDrag) return undefined;
  const scaleId = host.geometry.axisScaleAt(x, y)?.scaleId;
  return scaleId !== undefined && host.requireScale(scaleId).allowsAxisDrag ? scaleId : undefined;
}

/** Up zooms in, around the price under the pointer. */
export function beginAxisDrag(host: InteractionHost, press: PointerPlace): PointerParty | undefined {
  const scaleId = draggableScaleAt(host, press);
  if (scaleId === undefined) return undefined;
  let lastY = press.y;
  return {
    cursor: 'ns-resize',
    move({ y }) {
      const layout = host.geometry
        .paneLayouts()
        .find(({ pane }) => pane.priceScales.some(({ id }) => id === scaleId));
      if (!layout || y === lastY) return;
      host.requireScale(scaleId).zoomAtCoordinate(y - layout.top, Math.exp((lastY - y) * 0.01));
      lastY = y;
      host.invalidate(InvalidationMask.Series | InvalidationMask.Interaction);
      host.emitCrosshairChange('viewport');
    },
    end() {},
  };
}
