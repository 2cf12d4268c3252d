import { isFiniteNumber } from '@/shared-core/format/numbers';
import { signClass } from '../records/gex-palette';
import { gexYiYuanSigned } from '../records/gex-values';
import { roleOf } from '../records/level-text';
import type { GexLevels } from '../structure/live-structure';
import type { LadderStrike } from './ladder-scene';

interface Props {
  strike: LadderStrike;
  levels: GexLevels;
}

/** Room above for the whole card. */
const HEIGHT = 78;
const GAP = 12;

/** Stands above its strike, whose bars stay in view, or below it where there is no room. */
export function GammaStrikeTipCard({ strike: { row, y }, levels }: Props) {
  const { k, call_gamma_bn: call, put_gamma_bn: put } = row;
  const role = roleOf(k, levels);
  const isAbove = y > HEIGHT + GAP;
  // The service may lack a leg.
  const lines = [
    { name: '看涨', bn: call },
    { name: '看跌', bn: put },
    { name: '估算净', bn: isFiniteNumber(call) && isFiniteNumber(put) ? call + put : null, isNet: true },
  ];
  return (
    <div
      className="pointer-events-none absolute left-1/2 z-20 -translate-x-1/2 rounded-md border bg-popover/92 px-2 py-1 text-[10px] leading-4 whitespace-nowrap tabular-nums shadow-float"
      style={{ top: isAbove ? y - HEIGHT - GAP : y + GAP }}
    >
      <p className="text-muted-foreground">
        {k}
        {role && <span className="ml-1 text-warning">{role}</span>}
      </p>
      {lines.map(({ name, bn, isNet }) => (
        <p key={name}>
          {name}{' '}
          {isFiniteNumber(bn) ? (
            <span className={`${signClass(bn)} ${isNet ? 'font-bold' : ''}`}>{gexYiYuanSigned(bn)}亿</span>
          ) : (
            '—'
          )}
        </p>
      ))}
    </div>
  );
}
