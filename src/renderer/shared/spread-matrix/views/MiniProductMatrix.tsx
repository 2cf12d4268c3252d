/*
 * Shows calendar spreads as a grid of tiles, one for each row it is given, in the order given. The
 * grid passes the comparison window and the availability filter down, and each Tile derives its
 * own percentile, texts and dimming from its row. A click hands the whole row back to the parent,
 * which owns the selection and returns it as selectedId.
 */
import { memo } from 'react';
import type { CalendarSpreadRow } from '@/http/spreads/spreads-contract';
import { useSteadyHandler } from '@/ui/use-latest';
import {
  type Availability,
  availabilityDimmed,
  historySampleStatus,
  positionBandMeta,
  referencePercentile,
} from '../rules/position-bands';
import { pairLabel, percentText, spreadCompact } from '../rules/spread-texts';
import { SpreadTile } from './SpreadTile';

interface Choice {
  /** Compares with the last five years alone. */
  recent: boolean;
  availability: Availability;
  onSelect: (row: CalendarSpreadRow) => void;
}

/**
 * Skips rendering while its props are identical, so a new selection redraws the tiles whose
 * selected flag changed, provided the rows are still the same objects.
 */
const Tile = memo(function Tile({
  row,
  recent,
  availability,
  selected,
  onSelect,
}: Choice & { row: CalendarSpreadRow; selected: boolean }) {
  const percentile = referencePercentile(row, recent);
  const label = pairLabel(row.family);
  const value = spreadCompact(row.spread);
  // Goes into the spoken text alone. Without a percentile there is no band to name, so the state
  // of the history sample takes its place.
  const position =
    percentile === null
      ? historySampleStatus(row, recent)
      : `${positionBandMeta(percentile).word} ${percentText(percentile, 0)}`;
  return (
    <SpreadTile
      label={label}
      percentile={percentile}
      value={value}
      spoken={`${row.name} ${label} ${position} ${value}`}
      marker="--spread-tile-marker"
      selected={selected}
      dimmed={availabilityDimmed(availability, row, recent)}
      onClick={() => onSelect(row)}
    />
  );
});

interface Props extends Choice {
  items: readonly CalendarSpreadRow[];
  /** The family of the tile that is marked. */
  selectedId?: string | undefined;
}

/** A product's spreads side by side. */
export function MiniProductMatrix({ items, recent, availability, selectedId, onSelect }: Props) {
  // Memo compares props by identity. A parent that passes a new arrow function on each render
  // would otherwise make every tile render again.
  const select = useSteadyHandler(onSelect);
  return (
    <div className="grid grid-cols-[repeat(auto-fill,minmax(6.25rem,1fr))] gap-1">
      {items.map((row) => (
        <Tile
          key={row.family_id}
          row={row}
          recent={recent}
          availability={availability}
          selected={row.family_id === selectedId}
          onSelect={select}
        />
      ))}
    </div>
  );
}
