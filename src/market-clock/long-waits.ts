/**
 * Makes a window's long waits follow its clock: who waits for the opening of a session, or looks again every few
 * minutes, is woken when the clock is moved past that time. Shorter waits mean a length of time and stay as they are.
 * Yields what to call after each move. It refers to nothing outside itself: it enters windows as source text.
 */
export function wakeLongWaits(): () => void {
  const longMs = 60_000;
  const wait = globalThis.setTimeout as unknown as (
    call: () => void,
    ms: number,
    ...args: unknown[]
  ) => number;
  const repeat = globalThis.setInterval as unknown as typeof wait;
  const drop = globalThis.clearTimeout as (timer?: number) => void;

  /** By the number that the page knows it by. */
  const waits = new Map<number, { timer: number; due: number; readonly end: () => void }>();

  const follow =
    (plain: typeof wait, repeats: boolean): typeof wait =>
    (call, ms, ...args) => {
      if (!(ms >= longMs) || typeof call !== 'function') return plain(call, ms, ...args);
      const end = () => {
        if (repeats) {
          entry.due = Date.now() + ms;
          entry.timer = wait(end, ms);
        } else {
          waits.delete(id);
        }
        call(...(args as []));
      };
      const id = wait(end, ms);
      const entry = { timer: id, due: Date.now() + ms, end };
      waits.set(id, entry);
      return id;
    };
  const forget = (id?: number) => {
    drop(waits.get(id!)?.timer ?? id);
    waits.delete(id!);
  };
  Object.assign(globalThis, {
    setTimeout: follow(wait, false),
    setInterval: follow(repeat, true),
    clearTimeout: forget,
    clearInterval: forget,
  });

  return () => {
    for (const entry of [...waits.values()]) {
      drop(entry.timer);
      entry.timer = wait(entry.end, Math.max(0, entry.due - Date.now()));
    }
  };
}
