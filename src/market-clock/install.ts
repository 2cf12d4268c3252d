import { readClock, watchClock } from './clock-file';
import { clockFileOf } from './setting';
import { shiftClock } from './shift-clock';

/** Loaded by Node.js before a program's own modules. */
const file = clockFileOf(process.env);
const clock = file && readClock(file);
if (clock) {
  const move = shiftClock(clock.shiftMs);
  watchClock(file, ({ shiftMs }) => move(shiftMs));
}
