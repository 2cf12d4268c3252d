/*
 * Draws one spread as a button, with its name and percentile in the upper row and the band's word
 * and the value in the lower. The percentile decides the background, the word and the inks, while
 * selection and dimming come from the caller as plain flags. It keeps no state, so a click changes
 * nothing until the parent passes a new selected.
 */
import { cn } from '@/ui/cn';
import { MUTED_TILE_INK, markerInk, percentileHeat, positionBandMeta } from '../rules/position-bands';
import { percentText } from '../rules/spread-texts';

export interface SpreadTileProps {
  label: string;
  percentile: number | null;
  /** The spread, as short as it can be. */
  value: string;
  /**
   * Becomes the aria-label, which replaces the visible texts for screen readers. Whatever they
   * should hear, the value included, has to be in it.
   */
  spoken: string;
  marker: `--${string}`;
  selected: boolean;
  /**
   * Fades the tile but doesn't disable it: it still takes focus and clicks.
   */
  dimmed: boolean;
  className?: string;
  onClick: () => void;
}

/** One spread: what it is and costs, and how that compares with earlier years. */
export function SpreadTile({
  label,
  percentile,
  value,
  spoken,
  marker,
  selected,
  dimmed,
  className,
  onClick,
}: SpreadTileProps) {
  // Tested against null, since 0 is a valid percentile. The word below has three cases: a band off
  // the middle keeps the button's own ink, a middle band is muted, and no band is muted with 样本不足
  // as its word.
  const band = percentile === null ? undefined : positionBandMeta(percentile);
  const muted = { color: MUTED_TILE_INK };
  return (
    <button
      type="button"
      data-slot="spread-tile"
      aria-label={spoken}
      aria-pressed={selected}
      onClick={onClick}
      style={percentileHeat(percentile, marker)}
      className={cn(
        'flex min-w-0 flex-col justify-between rounded-sm border border-transparent px-1.5 py-1 text-left text-2xs',
        'hover:border-primary-ink/60 focus-visible:outline-2 focus-visible:outline-primary-ink',
        selected && 'border-primary-ink ring-1 ring-primary-ink',
        dimmed && 'opacity-25',
        className,
      )}
    >
      <span className="flex justify-between gap-1 font-semibold">
        <span className="font-mono whitespace-nowrap">{label}</span>
        <span style={band ? { color: markerInk(marker) } : muted}>{percentText(percentile, 0)}</span>
      </span>
      <span className="flex justify-between gap-1">
        <span className="whitespace-nowrap" style={band?.mid === false ? undefined : muted}>
          {band?.shortWord ?? '样本不足'}
        </span>
        <span className="whitespace-nowrap" style={muted}>
          {value}
        </span>
      </span>
    </button>
  );
}
