import type { ReactNode } from 'react';
import type { GammaFlowRecord } from '@/http/gamma/gamma-contract';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { signClass } from '../records/gex-palette';
import { gexYiYuanSigned, isPerceptibleBn } from '../records/gex-values';

/** What a window's change reads, and in which colour. */
function flowDeltaLabel(change: unknown): { text: string; tone: string } {
  const tone = 'text-muted-foreground';
  if (!isFiniteNumber(change)) return { text: '窗口内无有效样本', tone };
  if (!isPerceptibleBn(change)) return { text: '变化太小可忽略', tone };
  return { text: `${gexYiYuanSigned(change)} 亿元`, tone: signClass(change) };
}

/** How the net exposure has changed of late, and at which strike most. */
export function FlowCard({ flows }: { flows: readonly GammaFlowRecord[] }): ReactNode {
  if (flows.length === 0) return <p className="text-muted-foreground">暂无流向数据</p>;
  return (
    <table className="w-full tabular-nums">
      <tbody>
        {[...flows]
          .sort((one, other) => one.window_min - other.window_min)
          .map(({ window_min: minutes, strike, delta_bn: change }) => {
            const { text, tone } = flowDeltaLabel(change);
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
