/*
 * Draws the walls, the flip and the price as one list, in the order that levelRowsOf gives them.
 * The same rows are also joined into one spoken label with the same price format, so that what is
 * heard agrees with what is seen.
 */
import { ActionTip } from '@/components/values/ActionTip';
import { formatTickPrice } from '@/shared-core/format/prices';
import { cn } from '@/ui/cn';
import type { GexLevels } from '../structure/live-structure';
import { levelRowsOf } from './level-rows';

interface Props {
  levels: GexLevels;
  spot: number | null;
  pricePrecision: number;
}

/** The month's walls, its flip and the price between them. */
export function LevelList({ levels, spot, pricePrecision }: Props) {
  const rows = levelRowsOf(levels, spot);
  const textOf = (price: number) => formatTickPrice(price, pricePrecision);
  // A level without a price is spoken as not available, where the visible row has only a dash.
  const spoken = rows.map(({ label, price }) =>
    price === null ? `${label}：暂无` : `${label} ${textOf(price)}`,
  );
  // The kind serves as the key, so each kind may occur once. It also singles out the row of the
  // price, which gets a background and a stronger label.
  return (
    <ul aria-label={`价位由高到低：${spoken.join('，')}`}>
      {rows.map(({ kind, label, hover, price, delta, color }) => (
        <li
          key={kind}
          className={cn('flex h-6 items-center gap-2 rounded-sm px-1.5', kind === 'spot' && 'bg-future/12')}
        >
          <span className="size-1.5 rounded-full" style={{ backgroundColor: color }} />
          <span className={cn('flex-1', kind === 'spot' ? 'font-medium' : 'text-muted-foreground')}>
            <ActionTip trigger={label} content={hover} showIcon={false} side="top" />
          </span>
          <span className={cn('tabular-nums', price === null ? 'text-muted-foreground' : 'font-medium')}>
            {price === null ? '—' : textOf(price)}
          </span>
          <span className="w-13 text-right text-2xs text-muted-foreground tabular-nums">{delta}</span>
        </li>
      ))}
    </ul>
  );
}
