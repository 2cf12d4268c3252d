/**
 * Moves what the language's own `Date` answers, so that a program stands at another moment and no other code
 * knows. Timers and explicit instants stay as they are. Yields the way to move it again. It refers to nothing
 * outside itself, because it also enters windows as source text.
 */
export function shiftClock(startShiftMs: number): (shiftMs: number) => void {
  let shift = startShiftMs;
  const RealDate = Date;
  const now = () => RealDate.now() + shift;
  function shifted(...args: unknown[]): unknown {
    if (!new.target) return new RealDate(now()).toString();
    return Reflect.construct(RealDate, args.length === 0 ? [now()] : args, new.target);
  }
  Object.setPrototypeOf(shifted, RealDate);
  Object.defineProperty(shifted, 'name', { value: 'Date' });
  shifted.prototype = RealDate.prototype;
  RealDate.prototype.constructor = shifted;
  globalThis.Date = Object.assign(shifted, { now }) as unknown as DateConstructor;
  return (shiftMs) => {
    shift = shiftMs;
  };
}
