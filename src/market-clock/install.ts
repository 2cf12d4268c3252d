import { readClockShift } from './setting';
import { shiftClock } from './shift-clock';

/** Loaded by Node.js before a program's own modules. */
const shift = readClockShift(process.env);
if (shift !== 0) shiftClock(shift);
