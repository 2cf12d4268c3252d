/*
 * Draws a scene through a frame source, with at most one frame pending at a time. Requests count
 * only between `start` and `pause`, and `dispose` ends the loop for good. A draw moves the camera
 * first, then renders, and asks for the next frame if the mode, a moving camera or auto-rotation
 * calls for it.
 */
import { frameClock } from '@/charts/surface/shared-frame-clock';

interface FrameSource {
  readonly request: (callback: () => void) => number;
  readonly cancel: (id: number) => void;
}

/** What the loop needs of the camera's controls. */
interface LoopControls {
  /** Lets the camera run out; true while it still moves. */
  readonly update: () => boolean;
  readonly autoRotate: boolean;
  readonly addEventListener: (type: 'change', listener: () => void) => void;
  readonly removeEventListener: (type: 'change', listener: () => void) => void;
}

interface Options {
  readonly controls: LoopControls;
  readonly render: () => void;
  /** "demand" draws only what has changed, and costs nothing while nothing does. */
  readonly mode?: 'continuous' | 'demand';
  readonly frames?: FrameSource;
}

export function createSurfaceRenderLoop({
  controls,
  render,
  mode = 'continuous',
  frames = frameClock,
}: Options) {
  let state: 'paused' | 'active' | 'disposed' = 'paused';
  let pending: number | undefined;

  const invalidate = () => {
    if (state === 'active') pending ??= frames.request(draw);
  };
  const draw = () => {
    // Cleared first, or the request at the end of this draw would be taken for one still pending
    // and the loop would stop.
    pending = undefined;
    if (state !== 'active') return;
    const isMoving = controls.update();
    render();
    if (mode === 'continuous' || isMoving || controls.autoRotate) invalidate();
  };
  const pause = () => {
    // A disposed loop stays disposed when it is paused again.
    if (state === 'active') state = 'paused';
    if (pending !== undefined) frames.cancel(pending);
    pending = undefined;
  };
  controls.addEventListener('change', invalidate);

  return {
    /** Asks for a frame. */
    invalidate,
    start() {
      if (state === 'disposed') return;
      // Read before the state changes: a second start of an active loop must not draw again.
      const drawsAtOnce = mode === 'continuous' && state === 'paused';
      state = 'active';
      if (drawsAtOnce) draw();
      else invalidate();
    },
    pause,
    dispose() {
      pause();
      state = 'disposed';
      controls.removeEventListener('change', invalidate);
    },
  };
}
