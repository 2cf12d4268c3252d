import { screenDensity } from './pixel-ratio';

type Overrides = { windowsChromium?: boolean; density?: number };

function isWindowsChromium(): boolean {
  const { userAgent = '' } = globalThis.navigator ?? {};
  const agent = userAgent.toLowerCase();
  return agent.includes('win') && /chrome|edg\/|chromium/.test(agent);
}

/** What a wheel's delta must be multiplied with to count in pixels, on every system alike. */
export function wheelSpeedAdjustment(
  { deltaMode }: Pick<WheelEvent, 'deltaMode'>,
  overrides: Overrides = {},
) {
  if (deltaMode === 2) return 120;
  if (deltaMode === 1) return 32;
  // There a turn of the wheel counts in device pixels.
  const isScaled = overrides.windowsChromium ?? isWindowsChromium();
  return isScaled ? 1 / (overrides.density || screenDensity()) : 1;
}
