import { XIcon } from 'lucide-react';
import type { EquityItem } from '@/strategy-core/strategy/equity-item';
import { cn } from '@/ui/cn';
import { EquityCardModal, type EquityEdits } from './EquityCardModal';
import { useSelectedItem } from './use-selected-item';

/** The legs on the underlying itself. */
export function EquityPositionDisplay({
  equityItems,
  ...edits
}: EquityEdits & { equityItems: readonly EquityItem[] }) {
  const { selected, select, close } = useSelectedItem(equityItems);
  if (equityItems.length === 0) return null;
  return (
    <div className="flex flex-wrap gap-2">
      {equityItems.map((item) => (
        // When one goes, the next takes its place.
        <span
          key={item.key}
          data-moving-row=""
          className="inline-flex items-center rounded-full border bg-card"
        >
          <button
            type="button"
            className="rounded-l-full py-1 pr-1 pl-3 hover:bg-accent"
            onClick={() => select(item)}
          >
            <b>标的:</b>{' '}
            <b className={cn('tabular-nums', item.isLong ? 'text-up' : 'text-down')}>
              {item.isLong ? `+${item.quantity}` : item.quantity}
            </b>
            手 {item.isETF ? 'ETF' : '期货'} {item.symbol}
          </button>
          <button
            type="button"
            aria-label={`删除 ${item.symbol}`}
            className="rounded-r-full py-1 pr-2 pl-1 text-muted-foreground hover:text-foreground"
            onClick={() => edits.onDeleteItem(item)}
          >
            <XIcon className="size-3.5" />
          </button>
        </span>
      ))}
      {selected && <EquityCardModal key={selected.key} item={selected} {...edits} onClose={close} />}
    </div>
  );
}
