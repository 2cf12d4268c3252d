import type { Rect, Size } from '@/desktop-shell';
import { isRecord } from '@/shared-core/records';

export const loginWindowSize: Size = { width: 740, height: 460 };
export const appWindowSize: Size = { width: 1180, height: 720 };
export const appWindowMinimumSize: Size = { width: 1024, height: 600 };
const appWindowMaximumSize: Size = { width: 1920, height: 1080 };
const appWindowWorkAreaRatio: Size = { width: 0.86, height: 0.84 };
const appWindowWorkAreaMargin = 64;

function getAdaptiveAppWindowDimension(
  workArea: number,
  ratio: number,
  minimum: number,
  maximum: number,
): number {
  const available = Math.max(1, workArea - appWindowWorkAreaMargin);
  const cappedMaximum = Math.min(maximum, available);
  const effectiveMinimum = Math.min(minimum, cappedMaximum);
  return Math.min(cappedMaximum, Math.max(effectiveMinimum, Math.round(workArea * ratio)));
}

/** A comfortable size for the display, in its middle. */
export function getAdaptiveAppWindowBounds(workArea: Rect): Rect {
  const [width, height] = (['width', 'height'] as const).map((side) =>
    getAdaptiveAppWindowDimension(
      workArea[side],
      appWindowWorkAreaRatio[side],
      appWindowSize[side],
      appWindowMaximumSize[side],
    ),
  ) as [number, number];
  return {
    x: Math.round(workArea.x + (workArea.width - width) / 2),
    y: Math.round(workArea.y + (workArea.height - height) / 2),
    width,
    height,
  };
}

/** Whether a window could stand there now: large enough, and on a display that is still attached. */
export function isUsableWindowBounds(value: unknown, workAreas: readonly Rect[]): value is Rect {
  if (!isRecord(value)) return false;
  const { x, y, width, height } = value as unknown as Rect;
  return (
    [x, y, width, height].every(Number.isFinite) &&
    width >= appWindowMinimumSize.width &&
    height >= appWindowMinimumSize.height &&
    workAreas.some(
      (area) =>
        x < area.x + area.width && x + width > area.x && y < area.y + area.height && y + height > area.y,
    )
  );
}

/** Moves a rectangle into an area; one that is too large overhangs at the left and the top. */
export function keepInside(bounds: Rect, area: Rect): Rect {
  return {
    ...bounds,
    x: Math.min(area.x + area.width - bounds.width, Math.max(bounds.x, area.x)),
    y: Math.min(area.y + area.height - bounds.height, Math.max(bounds.y, area.y)),
  };
}

export function contains(bounds: Rect, point: { readonly x: number; readonly y: number }): boolean {
  return (
    point.x >= bounds.x &&
    point.x < bounds.x + bounds.width &&
    point.y >= bounds.y &&
    point.y < bounds.y + bounds.height
  );
}

export const sameSize = (a: Size, b: Size): boolean => a.width === b.width && a.height === b.height;
