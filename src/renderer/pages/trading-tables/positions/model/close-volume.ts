/** How much of a position is closed: a part of it, or a number of lots. */
export type CloseVolumeSpec =
  | { readonly kind: 'percent'; readonly percent: number }
  | { readonly kind: 'custom'; readonly volume: number };

export const DEFAULT_CLOSE_VOLUME_SPEC: CloseVolumeSpec = { kind: 'percent', percent: 100 };
export const CLOSE_VOLUME_PERCENTS = [10, 25, 50, 75, 100] as const;

export const isSameCloseVolumeSpec = (a: CloseVolumeSpec, b: CloseVolumeSpec): boolean =>
  a.kind === 'percent'
    ? b.kind === 'percent' && a.percent === b.percent
    : b.kind === 'custom' && a.volume === b.volume;

/** Whole lots; undefined for any other text. */
export function parseCustomCloseVolume(text: string): number | undefined {
  const volume = /^\d+$/.test(text.trim()) ? Number(text) : 0;
  return volume > 0 && Number.isSafeInteger(volume) ? volume : undefined;
}

export function resolveCloseTargetVolume(position: number, spec: CloseVolumeSpec): number {
  if (!(position > 0)) return 0;
  if (spec.kind === 'custom') {
    return Number.isFinite(spec.volume) && spec.volume > 0 ? Math.min(Math.floor(spec.volume), position) : 0;
  }
  if (spec.percent >= 100) return position;
  return Math.min(Math.max(Math.round((position * spec.percent) / 100), 1), position);
}
