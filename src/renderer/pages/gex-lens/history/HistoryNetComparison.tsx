import { useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import { Button } from '@/ui/Button';
import { formatBnSignedOrDash } from '../records/gex-values';
import {
  absExtent,
  HISTORY_OVERVIEW_PAGE_SIZE,
  type HistoryComparisonRow,
  type OverviewMode,
  selectHistoryOverviewRows,
} from './history-records';
import { SignedBar } from './SignedBar';
import { useWidth } from './use-width';

const SIZE = HISTORY_OVERVIEW_PAGE_SIZE;
const ROW = 34;
const TOP = 24;
const BOTTOM = 38;
/** Strikes on the left, and on both sides of the bars room for their figures. */
const [STRIKES, FIGURES, RIGHT] = [56, 56, 12];

const colorOf = (value: number | null) =>
  value ? `var(--zent-${value > 0 ? 'red' : 'green'})` : 'var(--muted-foreground)';

function Drawing({ rows, extent }: { rows: readonly HistoryComparisonRow[]; extent: number }) {
  const [box, width] = useWidth();
  const height = Math.max(130, ROW * rows.length + TOP + BOTTOM);
  const left = STRIKES + FIGURES;
  const plotWidth = Math.max(60, width - left - FIGURES - RIGHT);
  const xOf = (value: number) => left + ((value + extent) / (2 * extent)) * plotWidth;
  return (
    <div ref={box}>
      <svg
        role="img"
        aria-label="所选两日各行权价的净GEX对比，A轮廓B实心，正红负绿，缺失不计为零"
        width={width}
        height={height}
        className="fill-muted-foreground text-xs tabular-nums"
      >
        <text y={14}>行权价</text>
        <path d={`M${xOf(0)} ${TOP}V${height - 30}`} stroke="var(--border)" />
        {rows.map(({ k, a, b }, index) => {
          const y = TOP + (rows.length - index - 0.5) * ROW;
          return (
            <g key={k}>
              <text x={STRIKES - 8} y={y + 4} textAnchor="end">
                {k}
              </text>
              {[['A', a, y - 10] as const, ['B', b, y + 2] as const].map(([day, value, top]) => (
                <SignedBar
                  key={day}
                  value={value}
                  xOf={xOf}
                  top={top}
                  height={7}
                  color={colorOf(value)}
                  isFilled={day === 'B'}
                  tip={`${day} · ${k} · ${formatBnSignedOrDash(value)} · 十亿元/标的变动1%${value === null ? ' · 缺失或不完整' : ''}`}
                />
              ))}
            </g>
          );
        })}
        {(['start', 'middle', 'end'] as const).map((anchor, index) => (
          <text key={anchor} x={xOf((index - 1) * extent)} y={height - 7} textAnchor={anchor}>
            {formatBnSignedOrDash((index - 1) * extent)}
          </text>
        ))}
      </svg>
    </div>
  );
}

/** The net exposure of two days, strike by strike. */
export function HistoryNetComparison({ rows }: { rows: readonly HistoryComparisonRow[] }) {
  const [{ mode, page: askedPage }, setView] = useState<{ mode: OverviewMode; page: number }>({
    mode: 'focus',
    page: 0,
  });
  const { rows: shown, total, page, pageCount } = selectHistoryOverviewRows(rows, mode, askedPage);
  const turnTo = (next: number) => setView((view) => ({ ...view, page: next }));
  const first = total === 0 ? 0 : page * SIZE + 1;
  return (
    <section aria-label="两日净GEX行权价概览" className="grid gap-2 rounded-lg border bg-card p-3">
      <header className="flex flex-wrap items-center justify-between gap-2">
        <div>
          <h3 className="font-semibold">两日净 GEX 对比</h3>
          <p className="text-2xs text-muted-foreground">每档合计 Call 与 Put · 十亿元 / 标的变动 1%</p>
        </div>
        {/* biome-ignore lint/a11y/useSemanticElements: no form */}
        {/* biome-ignore lint/a11y/useKeyWithClickEvents: keys reach it through its buttons */}
        <div role="group" aria-label="行权价显示范围" onClick={() => turnTo(0)}>
          <PillTabs
            items={[
              { key: 'focus', label: `重点 ${SIZE} 档` },
              { key: 'all', label: `全部 ${total} 档` },
            ]}
            activeKey={mode}
            onChange={(next) => setView({ mode: next, page: 0 })}
          />
        </div>
      </header>
      <div className="flex flex-wrap justify-between gap-x-4 text-2xs text-muted-foreground">
        <p>
          {mode === 'focus'
            ? `显示 ${shown.length} / ${total} 档 · 按两日单档净 GEX 绝对值选取，再按行权价排列。`
            : `显示第 ${first}–${Math.min((page + 1) * SIZE, total)} 档 / 共 ${total} 档。`}
        </p>
        <p className="flex items-center gap-2">
          <span className="h-2 w-3.5 border border-current" />A 对照日
          <span className="h-2 w-3.5 bg-current" />B 观察日
          <span>正红负绿 · — 未知</span>
        </p>
      </div>
      {shown.length === 0 ? (
        <p className="py-8 text-center text-muted-foreground">
          所选两日暂无可用净 GEX 档位；已有单腿数据仍可在下方逐腿对比中查看。
        </p>
      ) : (
        <Drawing rows={shown} extent={absExtent(rows.flatMap(({ a, b }) => [a, b]))} />
      )}
      {mode === 'all' && (
        <div className="flex items-center justify-center gap-3">
          <Button variant="outline" size="xs" disabled={page === 0} onClick={() => turnTo(page - 1)}>
            上一页
          </Button>
          <span className="tabular-nums">
            第 {page + 1} / {pageCount} 页 · 每页 {SIZE} 档
          </span>
          <Button
            variant="outline"
            size="xs"
            disabled={page === pageCount - 1}
            onClick={() => turnTo(page + 1)}
          >
            下一页
          </Button>
        </div>
      )}
      <p className="text-2xs text-muted-foreground">
        净值需该档两腿完整；两日均未知的档位不进入重点视图。切换“全部”可逐页查看，各页共用同一数值轴。
      </p>
    </section>
  );
}
