import { ChevronRightIcon } from 'lucide-react';
import { useMemo, useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import type { GexHistorySnapshot } from '@/http/gamma/gamma-contract';
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/ui/Collapsible';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { DayStrikeChart } from './DayStrikeChart';
import { HistoryLegComparison } from './HistoryLegComparison';
import { HistoryNetComparison } from './HistoryNetComparison';
import { HistorySummary } from './HistorySummary';
import {
  dateOptionSuffix,
  historyComparisonRows,
  historyDifference,
  historyHasStructure,
} from './history-records';

type Side = 'a' | 'b';
const SIDES = [
  { key: 'a', label: 'A 对照日' },
  { key: 'b', label: 'B 观察日' },
] as const;

interface DayListProps {
  side: (typeof SIDES)[number];
  days: readonly GexHistorySnapshot[];
  value: string;
  onChange: (date: string) => void;
}

const DayList = ({ side, days, value, onChange }: DayListProps) => (
  <span className="flex items-center gap-1.5">
    <span className="text-muted-foreground">{side.label}</span>
    <Select value={value} onValueChange={onChange}>
      <SelectTrigger size="xs" aria-label={side.label} className="tabular-nums">
        <SelectValue placeholder="未选择" />
      </SelectTrigger>
      <SelectContent>
        {days.toReversed().map((day) => (
          <SelectItem key={day.date} value={day.date}>
            {day.date}
            {dateOptionSuffix(day)}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  </span>
);

/** At first the two latest days of which anything is known. */
function defaultDates(days: readonly GexHistorySnapshot[]): Record<Side, string> {
  const known = days.filter(historyHasStructure);
  return {
    a: (known.at(-2) ?? known[0] ?? days[0])?.date ?? '',
    b: (known.at(-1) ?? days.at(-1))?.date ?? '',
  };
}

/** All days of a series, and two of them side by side. */
export function HistoryCharts({ days }: { days: readonly GexHistorySnapshot[] }) {
  const [dates, setDates] = useState(() => defaultDates(days));
  const [side, setSide] = useState<Side>('b');
  const find = (date: string) => days.findIndex((day) => day.date === date);
  const [placeA, placeB] = [find(dates.a), find(dates.b)];
  const [a, b] = [days[placeA], days[placeB]];
  const rows = useMemo(() => historyComparisonRows(a, b), [a, b]);
  const difference = historyDifference(a, b, rows);
  if (days.length === 0) return <EmptyDataState title="该合约在所选日期范围内暂无日终记录。" />;
  return (
    <div className="grid gap-3">
      <section aria-label="每日结构" className="grid gap-2 rounded-lg border bg-card p-3">
        <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
          {SIDES.map((one) => (
            <DayList
              key={one.key}
              side={one}
              days={days}
              value={dates[one.key]}
              onChange={(date) => setDates({ ...dates, [one.key]: date })}
            />
          ))}
          <span className="ml-auto flex items-center gap-1.5 text-muted-foreground">
            点击图中日期选为
            <PillTabs items={SIDES} activeKey={side} onChange={setSide} />
          </span>
        </div>
        <DayStrikeChart
          days={days}
          a={placeA}
          b={placeB}
          onPick={({ date }) => setDates({ ...dates, [side]: date })}
        />
        <p className="text-2xs text-muted-foreground">
          每格为该日该档净
          GEX（十亿元/标的变动1%），红正绿负，越深越厚；斜线格数据不完整，空白格无此档。上方折线为全日净 GEX。
        </p>
      </section>
      <HistorySummary a={a} b={b} difference={difference} />
      <HistoryNetComparison rows={rows} />
      <Collapsible className="rounded-lg border bg-card">
        <CollapsibleTrigger className="group flex w-full items-center gap-1.5 p-3 font-semibold">
          <ChevronRightIcon className="size-4 transition-transform group-data-[state=open]:rotate-90" />
          逐腿对比
          <span className="text-2xs font-normal text-muted-foreground">
            两日各行权价的 Call 与 Put，红 Call 绿 Put，A 轮廓 B 实心
          </span>
        </CollapsibleTrigger>
        <CollapsibleContent className="px-3 pb-3">
          <HistoryLegComparison
            a={a}
            b={b}
            strikes={rows.map(({ k }) => k)}
            highlighted={difference?.largest?.k}
          />
        </CollapsibleContent>
      </Collapsible>
    </div>
  );
}
