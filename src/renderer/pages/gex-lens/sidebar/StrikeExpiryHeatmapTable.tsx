/*
 * Renders the heat map model as a table with months across and strikes down from the highest. The
 * model holds its strikes the other way round and its cells by the same row index, so each visible
 * row is mapped back before its cells are read. All fills are measured against one peak, which
 * makes them comparable across months. The price is a dashed line on the border of a row.
 */
import { memo, type ReactElement, type ReactNode } from 'react';
import { formatTickPrice } from '@/shared-core/format/prices';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { GEX_TERMS } from '../records/gex-terms';
import { GEX_YI_FLOOR, isPerceptibleYi, yiYuanSignedOrDash } from '../records/gex-values';
import {
  cellStrength,
  type HeatmapColumn,
  type StrikeExpiryHeatmapModel,
  shareLabel,
  spotLineAfterVisualIndex,
  strikeLabel,
} from './heatmap-model';

const { netGex, gammaShare, spot: spotTerm } = GEX_TERMS;

/**
 * The child has to be a single element that accepts the trigger's props and ref, as asChild merges
 * them into it. That adds no wrapper, so th and td remain direct children of their row.
 */
const HeatTip = ({ content, children }: { content: ReactNode; children: ReactElement }) => (
  <Tooltip delayDuration={200}>
    <TooltipTrigger asChild>{children}</TooltipTrigger>
    <TooltipContent side="top" className="grid gap-0.5">
      {content}
    </TooltipContent>
  </Tooltip>
);

/**
 * Keeps three cases apart: no data at this strike, data too small to matter, and a value worth
 * reading.
 */
function describeCell(value: number | null): string {
  if (value === null) return '这一档没有数据';
  if (!isPerceptibleYi(value)) return `有数据，但敞口太小可忽略（不足 ${GEX_YI_FLOOR} 亿/1%）`;
  return `${netGex.label} ${yiYuanSignedOrDash(value)} 亿/1%`;
}

/**
 * The peak is a size without direction, so the plus sign of the signed format is taken off: "+3.2"
 * reads "3.2".
 */
const ColumnTipBody = ({ code, dte, gammaShare: share, windowPeakAbs: peak }: HeatmapColumn) => (
  <>
    <p className="font-semibold">
      {formatYYMM(code)} · DTE {dte}
    </p>
    <p>
      {gammaShare.label} {shareLabel(share)}
    </p>
    <p className="text-muted-foreground">
      {isPerceptibleYi(peak)
        ? `附近最厚 ${yiYuanSignedOrDash(peak).replace('+', '')} 亿/1%`
        : '现价附近敞口可忽略'}
    </p>
  </>
);

/** Fills are darker than texts of the same meaning, so that a text can be read on them. */
function cellStyle(value: number | null, peak: number) {
  // Null means that the cell has no strength to show, and it gets a faint neutral fill. Otherwise
  // the sign picks the colour and the strength is its percentage: a negative value with a strength
  // of 60 is 60% of the sell colour, the rest transparent.
  const strength = cellStrength(value, peak);
  const [color, share] =
    strength === null ? ['muted', 40] : [(value ?? 0) < 0 ? 'zent-sell' : 'zent-buy', strength];
  return { backgroundColor: `color-mix(in srgb, var(--${color}) ${share}%, transparent)` };
}

/** Lies on the border of its row. */
const SpotLine = ({ spot, isBelow }: { spot: string; isBelow: boolean }) => (
  <span
    className={cn(
      'pointer-events-none absolute inset-x-0 z-10 h-0 border-t border-dashed border-rv',
      isBelow ? 'bottom-0' : 'top-0',
    )}
  >
    <span className="absolute left-0 -translate-y-1/2 bg-background pr-1 text-[10px] leading-[11px] whitespace-nowrap text-rv">
      {spotTerm.label} {spot}
    </span>
  </span>
);

interface Props {
  heat: StrikeExpiryHeatmapModel;
  /** The month that the page is about. */
  activeCode: string;
  pricePrecision: number;
}

/** From the highest strike down, with the price where it stands among them. */
export const StrikeExpiryHeatmapTable = memo(function StrikeExpiryHeatmapTable({
  heat,
  activeCode,
  pricePrecision,
}: Props) {
  const { columns, strikes, cells, maxNode, peakAbs, spot } = heat;
  // The rail checks for columns before it renders this table, but not for strikes; without any
  // there would be no row to draw or to hang the price line on.
  if (columns.length === 0 || strikes.length === 0) {
    return <p className="text-muted-foreground">当前没有可用的逐档月份数据。</p>;
  }
  // Counts rows as they are seen, from the top: the line runs below the row with this index, and
  // -1 stands for above the first row.
  const spotAfter = spotLineAfterVisualIndex(strikes, spot);
  return (
    <div className="overflow-x-auto rounded-md border">
      <table className="w-full table-fixed text-center text-2xs tabular-nums">
        <thead>
          <tr className="h-9 border-b">
            <th className="w-12 font-normal text-muted-foreground">行权价</th>
            {columns.map((column) => (
              <HeatTip key={column.code} content={<ColumnTipBody {...column} />}>
                <th
                  className={cn(
                    'font-medium',
                    column.code === activeCode && 'bg-primary/10',
                    !isPerceptibleYi(column.windowPeakAbs) && 'opacity-45',
                  )}
                >
                  {formatYYMM(column.code)}
                  <br />
                  <span className="font-normal text-muted-foreground">{shareLabel(column.gammaShare)}</span>
                </th>
              </HeatTip>
            ))}
          </tr>
        </thead>
        <tbody>
          {strikes.toReversed().map((strike, visualIndex) => {
            // With five strikes the top row, index 0, reads row 4 of the model, and the bottom
            // one, index 4, reads row 0.
            const row = strikes.length - 1 - visualIndex;
            // A result of 2 puts the line at the bottom of the third row. For -1 no row index
            // matches, so the first row takes it and draws it at its top.
            const isAtLine = spotAfter === visualIndex || (spotAfter === -1 && visualIndex === 0);
            // The row is the positioned ancestor of the price line. That lets the line span all
            // columns although it is rendered inside the strike's cell.
            return (
              <tr key={strike} className="relative h-6.5">
                <td className="text-muted-foreground">
                  {strikeLabel(strike)}
                  {isAtLine && spot !== null && (
                    <SpotLine spot={formatTickPrice(spot, pricePrecision)} isBelow={spotAfter !== -1} />
                  )}
                </td>
                {columns.map(({ code }, col) => {
                  // A gap in the cells reads as null, that is as no data, and not as an exposure
                  // of zero.
                  const value = cells[row]?.[col] ?? null;
                  const tip = (
                    <>
                      <p className="font-semibold">
                        {formatYYMM(code)} · {strikeLabel(strike)}
                      </p>
                      <p>{describeCell(value)}</p>
                    </>
                  );
                  // The ring marks the model's maxNode, whose row is counted in the model's order;
                  // it has to be compared with row and not with visualIndex.
                  return (
                    <HeatTip key={code} content={tip}>
                      <td
                        style={cellStyle(value, peakAbs)}
                        className={cn(
                          cellStrength(value, peakAbs) === null && 'text-muted-foreground',
                          maxNode?.row === row && maxNode.col === col && 'inset-ring inset-ring-warning',
                        )}
                      >
                        {yiYuanSignedOrDash(value)}
                      </td>
                    </HeatTip>
                  );
                })}
              </tr>
            );
          })}
        </tbody>
      </table>
    </div>
  );
});
