import { useEffect, useRef } from 'react';
import type { IntercommoditySpreadRow } from '@/http/spreads/spreads-contract';
import { cn } from '@/ui/cn';
import { type Availability, availabilityDimmed } from '../../../shared/spread-matrix/rules/position-bands';
import type { PairSector } from './pair-groups';
import { icMonth, icPairLabel, icPairSymbols } from './pair-texts';
import { ValueTile } from './ValueTile';

interface Props {
  sectors: readonly PairSector[];
  /** All spreads, also those that the filter leaves out. */
  rows: readonly IntercommoditySpreadRow[];
  recent: boolean;
  availability: Availability;
  selectedId: string | undefined;
  /** The pair that the user has come for, if any; each time he comes it is another object. */
  focus: { readonly pair: string | undefined };
  onSelect: (item: IntercommoditySpreadRow) => void;
}

const HEAD = 'sticky bg-card text-2xs font-light text-muted-foreground';
const keyOf = (pairId: string, month: number) => `${pairId}@${month}`;

/** Every pair against every month of delivery. */
export function PairMatrix({ sectors, rows, recent, availability, selectedId, focus, onSelect }: Props) {
  const table = useRef<HTMLTableElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever comes again is led there again
  useEffect(() => {
    const row = table.current?.querySelector('[data-focus=true]');
    const tile = (row ?? table.current)?.querySelector('[data-slot=spread-tile][aria-pressed=true]');
    (tile ?? row)?.scrollIntoView({ block: 'center', inline: 'center' });
  }, [focus]);

  const pairs = sectors.flatMap((sector) => sector.pairs);
  const months = [...new Set(rows.map((row) => row.actual_delivery_month))].sort((a, b) => a - b);
  const existing = new Set(rows.map((row) => keyOf(row.pair_id, row.actual_delivery_month)));
  const shown = new Map(
    pairs.flatMap(({ items }) =>
      items.map((item) => [keyOf(item.pair_id, item.actual_delivery_month), item] as const),
    ),
  );
  return (
    <div className="max-h-full w-fit max-w-full overflow-auto rounded-lg border bg-card">
      <table ref={table} className="border-separate border-spacing-1">
        <thead>
          <tr>
            <th className={cn(HEAD, 'top-0 left-0 z-20 px-2 text-left')}>组合 ＼ 交割月</th>
            {months.map((month) => (
              <th key={month} className={cn(HEAD, 'top-0 z-10 min-w-28 py-1.5')}>
                {icMonth(month)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {pairs.map(({ pair }) => (
            <tr key={pair.id} data-focus={pair.id === focus.pair}>
              <th className={cn(HEAD, 'left-0 z-10 px-2 text-left whitespace-nowrap')}>
                <span
                  className={cn(
                    'block text-xs font-semibold',
                    pair.id === focus.pair ? 'text-primary-ink' : 'text-foreground',
                  )}
                >
                  {icPairLabel(pair)}
                </span>
                {icPairSymbols(pair)}
              </th>
              {months.map((month) => {
                const key = keyOf(pair.id, month);
                const item = shown.get(key);
                const isFiltered = existing.has(key);
                return (
                  <td key={month} className="p-0">
                    {item ? (
                      <ValueTile
                        item={item}
                        pair={pair}
                        recent={recent}
                        selected={item.family_id === selectedId}
                        dimmed={availabilityDimmed(availability, item, recent)}
                        inMatrix
                        onClick={() => onSelect(item)}
                      />
                    ) : (
                      <div
                        title={isFiltered ? '存在但不符合当前筛选' : '当前无同月组合'}
                        className={cn(
                          'flex h-24 items-center justify-center rounded-sm border border-dashed text-muted-foreground',
                          isFiltered && 'opacity-40',
                        )}
                      >
                        —
                      </div>
                    )}
                  </td>
                );
              })}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
