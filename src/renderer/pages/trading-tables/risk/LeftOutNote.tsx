import type { LeftOutLots } from './curve-legs';

const REASONS: Record<LeftOutLots['reason'], string> = {
  offset: '多空对锁',
  'short-series': '短期系列期权',
  unquoted: '期权行情中无此合约',
  'unknown-contract': '合约无法识别',
};

/** What the curve doesn't show of the positions in its product. */
export function LeftOutNote({ lots }: { lots: readonly LeftOutLots[] }) {
  if (lots.length === 0) return null;
  const names = lots.map(
    ({ instrumentId, lots: count, reason }) => `${instrumentId} ${count} 手（${REASONS[reason]}）`,
  );
  return (
    <p className="shrink-0 text-2xs text-muted-foreground">
      曲线未计入 {lots.length} 个持仓：{names.join('、')}
    </p>
  );
}
