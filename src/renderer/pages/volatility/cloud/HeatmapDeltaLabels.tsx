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

const SKEW_ROW = { text: '偏度*', hint: SKEW_ROW_HINT };
const LEVEL_ROWS = DELTA_VALUES.map((delta) => ({
  text: formatDeltaLabel(delta),
  hint: getDeltaRowTooltipText(delta),
}));

/** Names the rows of a heat map. */
export const HeatmapDeltaLabels = memo(function HeatmapDeltaLabels({
  direction,
}: {
  direction: SortDirection;
}) {
  return (
    <div className="w-9.5 pt-5.5 text-center leading-4.75 text-muted-foreground">
      {[SKEW_ROW, ...levelsInOrder(direction).map((level) => LEVEL_ROWS[level] ?? SKEW_ROW)].map((row) => (
        <DesktopHint key={row.text} hint={row.hint}>
          <div className="relative decoration-dotted underline-offset-2 hover:underline">{row.text}</div>
        </DesktopHint>
      ))}
    </div>
  );
});
