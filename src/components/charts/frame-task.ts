import { frameClock } from '@/charts/surface/shared-frame-clock';

/** Something to be done soon, once, however often it is asked for. */
export type Task = { schedule: () => void; cancel: () => void };

/** Runs in the next frame. */
export function createFrameTask(run: () => void): Task {
  let frame: number | undefined;
  return {
    schedule() {
      frame ??= frameClock.request(() => {
        frame = undefined;
        run();
      });
    },
    cancel() {
      if (frame !== undefined) frameClock.cancel(frame);
      frame = undefined;
    },
  };
}
