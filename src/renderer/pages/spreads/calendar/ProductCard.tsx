import { memo } from 'react';
import type { CalendarSpreadRow } from '@/http/spreads/spreads-contract';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import {
  type Availability,
  countExtremes,
  countText,
} from '../../../shared/spread-matrix/rules/position-bands';
import { MiniProductMatrix } from '../../../shared/spread-matrix/views/MiniProductMatrix';
import { SpreadIcon } from '../../../shared/spread-matrix/views/SpreadIcon';
import { useNearView } from './use-near-view';

const MANY_ROWS = 6;

interface Props {
  rows: readonly CalendarSpreadRow[];
  recent: boolean;
  availability: Availability;
  selectedId: string | undefined;
  onSelect: (row: CalendarSpreadRow) => void;
  onMatrix: (row: CalendarSpreadRow) => void;
}

function isSame(last: Props, next: Props): boolean {
  const { rows: before, ...rest } = last;
  const { rows, ...others } = next;
  return (
    rows.length === before.length &&
    rows.every((row, i) => row === before[i]) &&
    (Object.keys(rest) as (keyof typeof rest)[]).every((name) => rest[name] === others[name])
  );
}

/** A product's spreads, drawn once they come near the view: all at once would hold back the keys. Filtering makes new lists of the same rows, which draw nothing anew. */
export const ProductCard = memo(function ProductCard(props: Props) {
  const { rows, onMatrix, recent, ...choice } = props;
  const [card, isNear] = useNearView<HTMLElement>();
  const [first] = rows;
  if (!first) return null;
  const isWide = rows.length > MANY_ROWS;
  return (
    <section
      ref={card}
      aria-label={first.name}
      className={cn(
        'rounded-lg border bg-card p-2 [contain-intrinsic-block-size:auto_5.5rem] [content-visibility:auto]',
        // As flat as its neighbours.
        isWide && '@3xl:col-span-2',
      )}
    >
      <header className="mb-1.5 flex items-center gap-1.5">
        <h3 className="font-semibold">{first.name}</h3>
        <span className="text-2xs text-muted-foreground">{first.symbol.toUpperCase()}</span>
        <span className="ml-auto text-2xs text-muted-foreground">
          {countText(rows.length, countExtremes(rows, recent))}
        </span>
        <Button
          variant="ghost"
          size="mini"
          aria-label={`放大${first.name}完整近×远矩阵`}
          onClick={() => onMatrix(first)}
        >
          放大
          <SpreadIcon kind="arrow" className="size-3" />
        </Button>
      </header>
      {isNear ? (
        <MiniProductMatrix items={rows} recent={recent} {...choice} />
      ) : (
        <div className={isWide ? 'h-21' : 'h-10'} />
      )}
    </section>
  );
}, isSame);
