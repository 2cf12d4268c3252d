import type { IntercommoditySpreadRow } from '@/http/spreads/spreads-contract';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import {
  type Availability,
  availabilityDimmed,
  countExtremes,
  countText,
} from '../../../shared/spread-matrix/rules/position-bands';
import { SpreadIcon } from '../../../shared/spread-matrix/views/SpreadIcon';
import type { PairGroup } from './pair-groups';
import { icPairLabel, icPairSymbols } from './pair-texts';
import { ValueTile } from './ValueTile';

export interface PairCardChoice {
  recent: boolean;
  availability: Availability;
  /** The family of the tile that is marked. */
  selectedId: string | undefined;
  onSelect: (item: IntercommoditySpreadRow) => void;
  onMatrix: (pairId: string) => void;
}

/** One pair of products, month by month. */
export function PairCard({
  group: { pair, items, total },
  recent,
  availability,
  selectedId,
  onSelect,
  onMatrix,
}: PairCardChoice & { group: PairGroup }) {
  const label = icPairLabel(pair);
  const extremes = countExtremes(items, recent);
  const count = items.length === total ? total : `${items.length}/${total}`;
  return (
    <section
      aria-label={`${label}组合`}
      className={cn(
        'rounded-lg border bg-card p-2',
        extremes > 0 && availability === 'all' && 'border-warning/60',
      )}
    >
      <header className="mb-1.5 flex items-center gap-1.5">
        <h3 className="font-semibold whitespace-nowrap">{label}</h3>
        <span className="truncate text-2xs text-muted-foreground">{icPairSymbols(pair)}</span>
        <span className="ml-auto text-2xs whitespace-nowrap text-muted-foreground">
          {countText(count, extremes)}
        </span>
        <Button
          variant="ghost"
          size="mini"
          aria-label={`放大${label}同月对照`}
          onClick={() => onMatrix(pair.id)}
        >
          放大
          <SpreadIcon kind="arrow" className="size-3" />
        </Button>
      </header>
      <div className="grid grid-cols-[repeat(auto-fill,minmax(5.75rem,1fr))] gap-1">
        {items.map((item) => (
          <ValueTile
            key={item.family_id}
            item={item}
            pair={pair}
            recent={recent}
            selected={item.family_id === selectedId}
            dimmed={availabilityDimmed(availability, item, recent)}
            onClick={() => onSelect(item)}
          />
        ))}
      </div>
    </section>
  );
}
