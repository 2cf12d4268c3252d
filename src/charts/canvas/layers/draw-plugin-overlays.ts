import type { LayerName, OverlayCoordinates, OverlayScope } from '../contract';

interface PaintedParts {
  readonly plotLeft: number;
  overlayCoordinates(): OverlayCoordinates;
  readonly overlayHost: { draw(layer: LayerName, scope: OverlayScope): void };
  readonly marksHost: { draw(scope: OverlayScope): void };
  readonly drawings: { draw(layer: LayerName, scope: OverlayScope): void };
}

/** All that stands on the plot and is no series, on one layer: drawings, over them the overlays, over those the marks. */
export function drawCanvasPluginOverlays(
  parts: PaintedParts,
  layer: LayerName,
  context: CanvasRenderingContext2D,
): void {
  const coordinates = parts.overlayCoordinates();
  context.save();
  context.translate(parts.plotLeft, 0);
  context.beginPath();
  context.rect(0, 0, coordinates.width, coordinates.height);
  context.clip();
  const scope = { ...coordinates, context };
  parts.drawings.draw(layer, scope);
  parts.overlayHost.draw(layer, scope);
  if (layer === 'series') parts.marksHost.draw(scope);
  context.restore();
}
