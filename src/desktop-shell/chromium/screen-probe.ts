import type { Display, Size } from '../types';
import type { DevTools } from './devtools';

interface ScreenInfo {
  left: number;
  top: number;
  width: number;
  height: number;
  availLeft: number;
  availTop: number;
  availWidth: number;
  availHeight: number;
  devicePixelRatio: number;
  isPrimary: boolean;
}

/** Asks a page's session for all displays; older browsers know only the one that the window is on. */
export async function readDisplays(devtools: DevTools, sessionId: string): Promise<readonly Display[]> {
  const infos = await devtools
    .send<{ screenInfos: ScreenInfo[] }>('Emulation.getScreenInfos', {}, sessionId)
    .then(({ screenInfos }) => screenInfos)
    .catch(async () => [await evaluate<ScreenInfo>(devtools, sessionId, OWN_SCREEN)]);
  return infos
    .toSorted((a, b) => Number(b.isPrimary) - Number(a.isPrimary))
    .map((info, id) => ({
      id,
      primary: info.isPrimary,
      bounds: { x: info.left, y: info.top, width: info.width, height: info.height },
      workArea: { x: info.availLeft, y: info.availTop, width: info.availWidth, height: info.availHeight },
      scaleFactor: info.devicePixelRatio,
    }));
}

const OWN_SCREEN = `(({ width, height, availLeft, availTop, availWidth, availHeight }) => ({
  left: availLeft, top: availTop, width, height, availLeft, availTop, availWidth, availHeight,
  devicePixelRatio, isPrimary: true,
}))(screen)`;

/** What the system's frame adds to a page's size, read from a window that is laid out. */
export function readFrame(devtools: DevTools, sessionId: string): Promise<Size> {
  return evaluate(
    devtools,
    sessionId,
    `new Promise((done) => {
      const look = () => innerWidth && outerWidth
        ? done({ width: outerWidth - innerWidth, height: outerHeight - innerHeight })
        : setTimeout(look, 5);
      look();
    })`,
  );
}

async function evaluate<T>(devtools: DevTools, sessionId: string, expression: string): Promise<T> {
  const { result } = await devtools.send<{ result: { value: T } }>(
    'Runtime.evaluate',
    { expression, awaitPromise: true, returnByValue: true },
    sessionId,
  );
  return result.value;
}
