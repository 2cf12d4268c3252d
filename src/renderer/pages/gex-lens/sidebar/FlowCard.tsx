/*
 * Lists how the net exposure has changed over several time windows, the shortest first, with the
 * strike that belongs to each. A row's change is first reduced to a finite number or null and then
 * turned into a text with a colour, so that a window without a valid sample reads differently from
 * a change too small to matter.
 */
import type { ReactNode } from 'react';
import type { GexFlowRow } from '@/http/gamma/gamma-contract';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { signClass } from '../records/gex-palette';
import { gexYiYuanSigned, isPerceptibleBn } from '../records/gex-values';

/**
 * Whatever is not a finite number counts as a missing sample, so it never gets as far as the
 * number format.
 */
const flowDelta = ({ delta_bn: change }: GexFlowRow): number | null =>
  isFiniteNumber(change) ? change : null;

/** What a window's change reads, and in which colour. */
function flowDeltaLabel(change: number | null): { text: string; tone: string } {
  const tone = 'text-muted-foreground';
  if (change === null) return { text: '窗口内无有效样本', tone };
  if (!isPerceptibleBn(change)) return { text: '变化太小可忽略', tone };
  return { text: `${gexYiYuanSigned(change)} 亿元`, tone: signClass(change) };
}

/** How the net exposure has changed of late, and at which strike most. */
export function FlowCard({ flows }: { flows: readonly GexFlowRow[] }): ReactNode {
  if (flows.length === 0) return <p className="text-muted-foreground">暂无流向数据</p>;
  // Sorted on a copy, because sort works in place and the rows belong to the caller: windows of
  // 60, 5 and 15 minutes come out as 5, 15, 60. The minutes are also the row's key, so a window
  // may occur only once.
  return (
    <table className="w-full tabular-nums">
      <tbody>
        {[...flows]
          .sort((one, other) => one.window_min - other.window_min)
          .map((row) => {
            const { window_min: minutes, strike } = row;
            const { text, tone } = flowDeltaLabel(flowDelta(row));
            return (
              <tr key={minutes} className="h-6">
                <td className="text-muted-foreground">{minutes} 分钟</td>
                <td className="px-3 text-center font-semibold">{strike ?? '—'}</td>
                <td className={`text-right ${tone}`}>{text}</td>
              </tr>
            );
          })}
      </tbody>
    </table>
  );
}
