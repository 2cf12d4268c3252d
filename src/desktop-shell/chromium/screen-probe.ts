import { setTimeout as delay } from 'node:timers/promises';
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

/** What the system's frame adds to a page's size. A window knows it some time after it has opened. */
export async function readFrame(devtools: DevTools, sessionId: string): Promise<Size> {
  const sizes = '({ inner: [innerWidth, innerHeight], outer: [outerWidth, outerHeight] })';
  for (let tries = 0; tries < 300; tries += 1) {
    // The page may change in the middle of the question.
    const found = await evaluate<{ inner: Pair; outer: Pair }>(devtools, sessionId, sizes).catch(() => null);
    if (found?.inner[0] && found.outer[0]) {
      const { inner, outer } = found;
      return { width: outer[0] - inner[0], height: outer[1] - inner[1] };
    }
    await delay(10);
  }
  return { width: 0, height: 0 };
}

type Pair = readonly [width: number, height: number];

async function evaluate<T>(devtools: DevTools, sessionId: string, expression: string): Promise<T> {
  const { result } = await devtools.send<{ result: { value: T } }>(
    'Runtime.evaluate',
    { expression, returnByValue: true },
    sessionId,
  );
  return result.value;
}
