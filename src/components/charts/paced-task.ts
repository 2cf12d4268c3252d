import { createFrameTask, type Task } from './frame-task';

/** Runs in the next frame, but leaves a pause after each run: a chart full of points takes its time to draw. */
export function createPacedTask(run: () => void, pause: number): Task {
  let ranAt = Number.NEGATIVE_INFINITY;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const frame = createFrameTask(() => {
    timer = undefined;
    ranAt = performance.now();
    run();
  });
  return {
    schedule() {
      timer ??= setTimeout(frame.schedule, Math.max(0, ranAt + pause - performance.now()));
    },
    cancel() {
      clearTimeout(timer);
      timer = undefined;
      frame.cancel();
    },
  };
}
