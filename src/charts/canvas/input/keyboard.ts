import type { ChartGestures } from './chart-gestures';
import type { InteractionHost } from './interaction-host';

const ZOOM = 1.2;

type KeyAction = (host: InteractionHost, gestures: ChartGestures) => boolean | undefined;

function changeView(gestures: ChartGestures, change: () => void): undefined {
  gestures.viewport.flushNow();
  change();
  gestures.viewport.flushNow();
}

const pan =
  (direction: number): KeyAction =>
  (host, gestures) =>
    changeView(gestures, () =>
      gestures.viewport.panBy(direction * Math.max(24, host.plan().plotWidth * 0.1)),
    );

const zoom =
  (factor: number): KeyAction =>
  (host, gestures) =>
    changeView(gestures, () => gestures.viewport.zoomAt(host.plan().plotWidth / 2, factor));

/** False when there was nothing to do: the key is then free for others. */
const KEYS: Record<string, KeyAction> = {
  ArrowLeft: pan(1),
  ArrowRight: pan(-1),
  '+': zoom(ZOOM),
  '=': zoom(ZOOM),
  '-': zoom(1 / ZOOM),
  _: zoom(1 / ZOOM),
  Home: (host) => void host.fitContent(),
  End: (host) => void host.scrollToRealtime(),
  Escape(host, gestures) {
    const hasCancelled = host.drawings?.cancel() ?? false;
    const { isTracking } = gestures;
    if (isTracking) gestures.leaveTracking();
    host.clearCrosshair('clear');
    return hasCancelled || isTracking;
  },
  Delete: ({ drawings }) => drawings?.deleteSelected() ?? false,
};

export function handleKey(event: KeyboardEvent, host: InteractionHost, gestures: ChartGestures): void {
  // With these keys it is the window's or the shell's.
  if (event.ctrlKey || event.altKey || event.metaKey || !Object.hasOwn(KEYS, event.key)) return;
  if (event.key !== 'Escape' && event.key !== 'Delete') host.markInteractionStarted(event.timeStamp);
  gestures.stopKinetic();
  if (KEYS[event.key]!(host, gestures) !== false) event.preventDefault();
}
