import type { ShellChannels, ShellWindows } from '@/desktop-shell';
import { readClock, watchClock } from './clock-file';
import { wakeLongWaits } from './long-waits';
import { shiftClock } from './shift-clock';

const CHANNEL = 'market-clock';

/** For the bridge script, whose page transport it uses: a window asks where the clock stands, and hears of its moves. */
export const WINDOW_CLOCK_SCRIPT = `{
    const shiftMs = transport.requestSync('${CHANNEL}');
    const move = (${shiftClock})(shiftMs);
    const wake = (${wakeLongWaits})();
    transport.subscribe('${CHANNEL}', (shiftMs) => {
      move(shiftMs);
      wake();
    });
  }`;

/** Keeps all windows on the clock of the run. */
export function shareClock(
  file: string,
  shell: { readonly channels: ShellChannels; readonly windows: ShellWindows },
): void {
  shell.channels.handleSync(CHANNEL, () => readClock(file)?.shiftMs ?? 0);
  watchClock(file, ({ shiftMs }) => {
    for (const window of shell.windows.all()) window.send(CHANNEL, shiftMs);
  });
}
