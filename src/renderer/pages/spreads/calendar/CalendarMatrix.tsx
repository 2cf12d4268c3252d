import type { ReactNode } from 'react';
import type { CalendarSpreadRow } from '@/http/spreads/spreads-contract';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import {
  MUTED_TILE_INK,
  markerInk,
  percentileHeat,
} from '../../../shared/spread-matrix/rules/position-bands';
import {
  monthRelation,
  padMonth,
  percentText,
  quoteTime,
  spreadSigned,
} from '../../../shared/spread-matrix/rules/spread-texts';
import { HeatLegend } from '../../../shared/spread-matrix/views/blocks';
import { SpreadIcon } from '../../../shared/spread-matrix/views/SpreadIcon';

const MARKER = '--spread-tile-marker';

interface CellProps {
  row: CalendarSpreadRow;
  isSelected: boolean;
  onSelect: (row: CalendarSpreadRow) => void;
}

function Cell({ row, isSelected, onSelect }: CellProps) {
  // Without a price there is nothing that could have a place in history.
  const percentile = row.spread === null ? null : row.percentile;
  const spread = spreadSigned(row.spread);
  const missing = '历史样本不足';
  const tip = [
    `${row.near_contract ?? '无近月价格'} − ${row.far_contract ?? '无远月价格'}`,
    `观察于 ${quoteTime(row.sample_ts)}`,
    `价差 ${spread}`,
    `历史位置 ${percentile === null ? missing : percentText(percentile, 0)}`,
  ];
  const position = percentile === null ? missing : `历史位置 ${percentText(percentile)}`;
  return (
    <button
      type="button"
      data-slot="spread-tile"
      title={tip.join('\n')}
      aria-label={`${row.name} ${row.family.label} 价差 ${spread} ${position}`}
      aria-pressed={isSelected}
      onClick={() => onSelect(row)}
      style={percentileHeat(percentile, MARKER)}
      className={cn(
        'relative flex size-24 flex-col justify-between rounded-sm border border-transparent p-2 text-left text-2xs hover:border-primary-ink/60',
        isSelected && 'border-primary-ink ring-1 ring-primary-ink',
      )}
    >
      {isSelected && <span className="absolute top-1.5 right-1.5 size-1.5 rounded-full bg-primary-ink" />}
      <span className="font-mono">{monthRelation(row.family.label)}</span>
      <span style={{ color: percentile === null ? MUTED_TILE_INK : markerInk(MARKER) }}>
        位置 {percentText(percentile, 0)}
      </span>
      <span className={cn('font-semibold', row.spread === null ? 'text-xs' : 'font-mono text-base')}>
        {spread}
      </span>
    </button>
  );
}

const monthsOf = (rows: readonly CalendarSpreadRow[], side: 'near_month' | 'far_month'): number[] =>
  [...new Set(rows.map(({ family }) => family[side]))].sort((a, b) => a - b);

interface Props {
  name: string;
  rows: readonly CalendarSpreadRow[];
  selectedId: string | undefined;
  onSelect: (row: CalendarSpreadRow) => void;
  onBack: () => void;
  /** How fresh the figures are. */
  freshness: ReactNode;
}

export const BackToOverview = ({ onClick }: { onClick: () => void }) => (
  <Button variant="outline" size="sm" onClick={onClick}>
    <SpreadIcon kind="arrow" className="rotate-180" />
    返回总览
  </Button>
);

const HEAD = 'sticky bg-card text-2xs font-light text-muted-foreground';

/** Every near month of a product against every far one. */
export function CalendarMatrix({ name, rows, selectedId, onSelect, onBack, freshness }: Props) {
  const cells = new Map(rows.map((row) => [`${row.family.near_month}-${row.family.far_month}`, row]));
  const farMonths = monthsOf(rows, 'far_month');
  return (
    <section aria-label={`${name}近×远矩阵`} className="flex h-full flex-col gap-3">
      <header className="flex flex-wrap items-center gap-3">
        <BackToOverview onClick={onBack} />
        <h2 className="text-lg font-semibold">{name} · 近月 × 远月</h2>
        <div className="ml-auto">
          <HeatLegend label="价差历史位置" />
        </div>
        {freshness}
      </header>
      <div className="min-h-0 w-fit max-w-full overflow-auto rounded-lg border bg-card">
        <table className="border-separate border-spacing-1">
          <thead>
            <tr>
              <th className={cn(HEAD, 'top-0 left-0 z-20 px-2 whitespace-nowrap')}>近月 ＼ 远月</th>
              {farMonths.map((month) => (
                <th key={month} className={cn(HEAD, 'top-0 z-10 py-1.5')}>
                  {padMonth(month)}月
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {monthsOf(rows, 'near_month').map((near) => (
              <tr key={near}>
                <th className={cn(HEAD, 'left-0 z-10')}>{padMonth(near)}月</th>
                {farMonths.map((far) => {
                  const row = cells.get(`${near}-${far}`);
                  return (
                    <td key={far} className="p-0 text-center">
                      {row ? (
                        <Cell row={row} isSelected={row.family_id === selectedId} onSelect={onSelect} />
                      ) : (
                        <span title="当前范围未收录此月份关系" className="text-muted-foreground">
                          ·
                        </span>
                      )}
                    </td>
                  );
                })}
              </tr>
            ))}
          </tbody>
        </table>
      </div>
    </section>
  );
}
