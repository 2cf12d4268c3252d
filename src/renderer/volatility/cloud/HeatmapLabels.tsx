/*
 * Draws the column of row names beside a heat map, the skew first and then one delta for each
 * level. The levels come from the same ordering function as the cells and the rows have the same
 * height, so a change to either must be made on both sides.
 */
import { memo } from 'react';
import { DesktopHint } from './DesktopHint';
import {
  DELTA_VALUES,
  formatDeltaLabel,
  getDeltaRowTooltipText,
  levelsInOrder,
  SKEW_ROW_HINT,
} from './delta-levels';
import type { SortDirection } from './settings';

const Label = ({ text, hint }: { text: string; hint: string }) => (
  <DesktopHint hint={hint}>
    <div className="h-4.75 decoration-dotted underline-offset-2 hover:underline">{text}</div>
  </DesktopHint>
);

/** Names the rows of a heat map. */
export const HeatmapLabels = memo(function HeatmapLabels({ direction }: { direction: SortDirection }) {
  return (
    <div className="w-9.5 shrink-0 text-center text-muted-foreground">
      <Label text="偏度*" hint={SKEW_ROW_HINT} />
      {levelsInOrder(direction).map((level) => {
        const delta = DELTA_VALUES[level] ?? 0.5;
        return <Label key={level} text={formatDeltaLabel(delta)} hint={getDeltaRowTooltipText(delta)} />;
      })}
    </div>
  );
});
