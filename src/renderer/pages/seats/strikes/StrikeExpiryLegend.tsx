import { cn } from '@/ui/cn';
import { sideColor } from './strike-chart';
import type { StrikeExpiry, StrikeSeries } from './strike-model';

interface MarkProps {
  side: StrikeSeries['stackId'];
  /** How strong the colour is, in per cent. */
  shade?: number;
}

export const SideMark = ({ side, shade = 100 }: MarkProps) => (
  <i
    aria-hidden="true"
    className={cn('size-2 border', side !== 'future' && 'rounded-full')}
    style={{
      borderColor: sideColor(side),
      background: `color-mix(in srgb, ${sideColor(side)} ${shade}%, transparent)`,
    }}
  />
);

/** Which month a shade stands for. */
export const StrikeExpiryLegend = ({ expiries }: { expiries: readonly StrikeExpiry[] }) => (
  <div className="shrink-0 overflow-y-auto py-1 pl-2 text-2xs text-muted-foreground">
    <h3>到期月</h3>
    <ul className="mt-1 grid gap-1 tabular-nums">
      {expiries.map(({ exp, expLabel, shade, hasOption, hasFuture }) => (
        <li key={exp} className="flex items-center gap-1">
          {expLabel}
          {hasOption && <SideMark side="P" shade={shade} />}
          {hasOption && <SideMark side="C" shade={shade} />}
          {hasFuture && <SideMark side="future" />}
        </li>
      ))}
    </ul>
  </div>
);
