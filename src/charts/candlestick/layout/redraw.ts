import { frameClock } from '@/charts/surface/shared-frame-clock';
import type { UpdateLevel } from '../constants';
import type { LayoutFlags } from '../contract';
import type { PaneStack } from './pane-stack';

type RedrawNeeds = {
  stack: PaneStack;
  runLayout: (flags: LayoutFlags) => void;
  /** In the display frame after a layout. */
  laidOut: () => void;
};

/** When a chart is laid out and drawn: never after its end. */
export function createRedraw({ stack, runLayout, laidOut }: RedrawNeeds) {
  let wanted: LayoutFlags = {};
  let isPending = false;
  let frame: number | null = null;
  let hasEnded = false;

  const run = (): void => {
    isPending = false;
    if (hasEnded) return;
    // What the pass itself brings about, such as another visible range, is a request of its own.
    const flags = wanted;
    wanted = {};
    try {
      runLayout(flags);
    } catch (error) {
      reportError(error);
    }
    frame ??= frameClock.request(() => {
      frame = null;
      laidOut();
    });
  };

  return {
    layout(flags: LayoutFlags): void {
      if (hasEnded) return;
      for (const [flag, isWanted] of Object.entries(flags)) {
        if (isWanted) wanted[flag as keyof LayoutFlags] = true;
      }
      if (isPending) return;
      isPending = true;
      queueMicrotask(run);
    },

    updatePane(level: UpdateLevel, paneId?: string): void {
      if (hasEnded) return;
      if (paneId === undefined) stack.update(level);
      else stack.find(paneId)?.update(level);
    },

    endRedraw(): void {
      hasEnded = true;
      if (frame !== null) frameClock.cancel(frame);
    },
  };
}
