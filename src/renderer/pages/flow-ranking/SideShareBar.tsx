import { ActionTip } from '@/components/values/ActionTip';
import type { OptionRankingRow } from '@/http/flow/flow-contract';
import { formatNumber } from '@/shared-core/format/numbers';
import { cn } from '@/ui/cn';

const SEGMENTS = [
  { share: 'bid_percentage', volume: 'trade_at_bid', name: '主动卖(成交在买价)', fill: 'bg-zent-green' },
  { share: 'mid_percentage', volume: 'trade_at_mid', name: '成交在中间价', fill: 'bg-(--flow-mid)' },
  { share: 'ask_percentage', volume: 'trade_at_ask', name: '主动买(成交在卖价)', fill: 'bg-zent-red' },
] as const;

/** Who took the other's price: sellers, buyers or neither. The largest share says how large it is. */
export function SideShareBar({ row }: { row: OptionRankingRow }) {
  const largest = Math.max(...SEGMENTS.map(({ share }) => row[share]));
  const bar = (
    <span className="flex h-4 w-full overflow-hidden rounded-sm text-2xs text-on-fill">
      {SEGMENTS.filter(({ share }) => row[share] > 0).map(({ share, fill }) => (
        <span
          key={share}
          className={cn('flex shrink-0 items-center justify-center overflow-hidden', fill)}
          style={{ width: `${row[share]}%` }}
        >
          {row[share] === largest && `${Math.round(largest)}%`}
        </span>
      ))}
    </span>
  );
  const shares = (
    <ul>
      {SEGMENTS.map(({ share, volume, name, fill }) => (
        <li key={share} className="flex items-center gap-1.5">
          <span className={cn('size-2 rounded-xs', fill)} />
          {name} {row[volume]} ({formatNumber(row[share], 1)}%)
        </li>
      ))}
    </ul>
  );
  return (
    <span className="block *:w-full">
      <ActionTip trigger={bar} content={shares} showIcon={false} side="top" triggerClassName="w-full" />
    </span>
  );
}
