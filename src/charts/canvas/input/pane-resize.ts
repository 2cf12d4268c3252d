import type { InteractionHost } from './interaction-host';
import type { PointerParty, PointerPlace } from './pointer-party';

/** Less than this no pane gets, unless both together have less than twice of it. */
const LEAST_HEIGHT = 48;
const REACH = 8;

export function isOnPaneBoundary(host: InteractionHost, { plotX, y }: PointerPlace): boolean {
  const { plotWidth } = host.plan();
  return plotX >= 0 && plotX <= plotWidth && host.geometry.paneBoundaryAt(y, REACH) !== undefined;
}

/** Moves the boundary of two panes. What they have together stays, so the other panes stand still. */
export function beginPaneResize(host: InteractionHost, press: PointerPlace): PointerParty | undefined {
  const boundary = isOnPaneBoundary(host, press) && host.geometry.paneBoundaryAt(press.y, REACH);
  if (!boundary) return undefined;
  const { upper, lower } = boundary;
  const [upperId, lowerId] = [upper.pane.id, lower.pane.id];
  const height = upper.height + lower.height;
  const weight = host.paneWeight(upperId) + host.paneWeight(lowerId);
  const least = Math.min(LEAST_HEIGHT, height / 2);
  return {
    cursor: 'row-resize',
    move({ y }) {
      const wanted = upper.height + y - press.y;
      const share = Math.min(height - least, Math.max(least, wanted)) / height;
      host.setPaneWeights({ [upperId]: weight * share, [lowerId]: weight * (1 - share) });
    },
    end: () => host.notifyPaneLayoutChange(),
  };
}
