import { type UseQueryResult, useQuery } from '@tanstack/react-query';
import { CalendarIcon, RefreshCwIcon } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { zhCN } from 'react-day-picker/locale';
import { DateTimePicker } from '@/components/date-time/DateTimePicker';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { useLastAnswer } from '@/components/query-state/use-last-answer';
import type { GexHistorySeries } from '@/http/gamma/gamma-contract';
import { gexHistoryQueries } from '@/http/gamma/gamma-queries';
import { formatTime, parseDay, SHANGHAI_TIME_ZONE, TIME_FORMATS } from '@/shared-core/clock';
import { toNativeExpiryCode } from '@/shared-core/instruments/composite-code';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import type { GexSymbol } from '../structure/gex-symbol';
import { HistoryCharts } from './HistoryCharts';
import { historyCoverage } from './history-records';

const dateOf = (day: string) => new Date(parseDay(day) ?? Number.NaN);

const WINDOWS = ['20', '60'] as const;
const FAILED = '历史数据暂不可用';

const Field = ({ caption, children }: { caption: string; children: ReactNode }) => (
  <div className="grid gap-1">
    <span className="text-2xs text-muted-foreground">{caption}</span>
    {children}
  </div>
);

const Hint = ({ children }: { children: ReactNode }) => (
  <p role="status" className="py-16 text-center text-muted-foreground">
    {children}
  </p>
);

interface BodyProps {
  /** Of one contract up to one day. */
  query: UseQueryResult<GexHistorySeries>;
  isOwn: (series: GexHistorySeries) => boolean;
  /** The list of contracts could not be renewed. */
  isListOld: boolean;
  onRefresh: () => void;
}

/** The past days, and those that are compared, for as long as the contract and its last day are chosen. */
function HistorySeriesBody({ query, isOwn, isListOld, onRefresh }: BodyProps) {
  const { data: series, dataUpdatedAt, isFormer } = useLastAnswer(query);
  if (!series) {
    return query.isError ? (
      <LoadFailed title={FAILED} error={query.error} onRetry={onRefresh} className="py-16" />
    ) : (
      <Loading text="加载日终结构…" className="h-80" />
    );
  }
  if (!isFormer && !isOwn(series)) return <Hint>数据身份或版本不匹配，请刷新历史。</Hint>;
  const { complete, partial, missing } = historyCoverage(series.snapshots);
  const counts = [
    { count: complete, label: '日完整' },
    { count: partial, label: '日部分可用' },
    { count: missing, label: '日无记录' },
  ];
  const { from, to } = series.window;
  return (
    <>
      {(query.isError || isListOld) && (
        <FailedRefreshNotice className="m-0" since={dataUpdatedAt} isFormer={isFormer} onRetry={onRefresh} />
      )}
      <div className="flex flex-wrap justify-between gap-x-6 text-muted-foreground tabular-nums">
        <span>
          {from} — {to}
        </span>
        {/* biome-ignore lint/a11y/useSemanticElements: no form */}
        <span role="group" aria-label="历史数据覆盖情况" className="flex gap-3">
          {counts.map(({ count, label }) => (
            <span key={label}>
              <b className="text-foreground">{count}</b> {label}
            </span>
          ))}
        </span>
      </div>
      <HistoryCharts key={`${series.version}|${from}`} days={series.snapshots} />
    </>
  );
}

interface Props {
  symbol: GexSymbol;
  /** Hidden, it keeps what it has and asks for nothing. */
  active: boolean;
}

/** How one contract stood at the close of its past trading days. Months are never merged or replaced. */
export function GexHistoryPanel({ symbol, active }: Props) {
  const { productOpt, expiry: month, profile } = symbol;
  const [expiry, setExpiry] = useState(() => toNativeExpiryCode(month, profile.exchange));
  const [tradingDays, setTradingDays] = useState(20);
  const [chosenEnd, setChosenEnd] = useState('');
  const catalog = useQuery({ ...gexHistoryQueries.contracts(productOpt), enabled: active });
  const contract = catalog.data?.contracts.find(({ code }) => code === expiry);
  const version = catalog.data?.version ?? '';
  const end = chosenEnd || (contract?.last_date ?? '');
  const isAsked = contract !== undefined && version !== '' && end !== '';
  const snapshots = useQuery({
    ...gexHistoryQueries.snapshots(productOpt, expiry, { tradingDays, end, version }),
    enabled: active && isAsked,
  });
  const isFetching = catalog.isFetching || snapshots.isFetching;
  const refresh = () => {
    void catalog.refetch();
    if (isAsked) void snapshots.refetch();
  };

  const body = () => {
    if (!catalog.data) {
      return catalog.isError ? (
        <LoadFailed title={FAILED} error={catalog.error} onRetry={refresh} className="py-16" />
      ) : (
        <Loading text="加载历史合约目录…" className="h-80" />
      );
    }
    if (!contract) return <Hint>请选择具体到期合约；不合并月份，也不自动替换成近月。</Hint>;
    return (
      <HistorySeriesBody
        key={`${expiry}|${chosenEnd}`}
        query={snapshots}
        isOwn={(series) =>
          series.symbol === productOpt && series.expiry === expiry && series.version === version
        }
        isListOld={catalog.isError}
        onRefresh={refresh}
      />
    );
  };

  return (
    <section aria-label="合约历史结构" className="mx-auto grid max-w-6xl gap-3 p-4">
      <header className="flex flex-wrap items-end gap-3">
        <div className="mr-auto">
          <h2 className="flex items-center gap-2 text-base font-semibold">
            GEX 历史结构
            <span className="text-xs font-normal text-muted-foreground">
              {productOpt}
              {contract?.code}
            </span>
            {catalog.data?.publication_status === 'preview' && (
              <span className="rounded-sm border border-warning px-1.5 text-2xs font-normal text-warning">
                候选历史 · 尚未发布
              </span>
            )}
          </h2>
          <p className="text-muted-foreground">查看每日敞口分布，比较两天的结构变化</p>
        </div>
        <Field caption="历史合约">
          <Select
            value={contract ? expiry : ''}
            onValueChange={(code) => {
              setExpiry(code);
              setChosenEnd('');
            }}
          >
            <SelectTrigger size="xs" aria-label="历史到期合约" className="w-44 tabular-nums">
              <SelectValue placeholder="请选择具体合约" />
            </SelectTrigger>
            <SelectContent>
              {catalog.data?.contracts.map(({ code, label, last_date: last }) => (
                <SelectItem key={code} value={code}>
                  {label} · 至 {last}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </Field>
        <Field caption="回看范围">
          <Select
            value={String(tradingDays)}
            onValueChange={(days) => setTradingDays(days === '60' ? 60 : 20)}
          >
            <SelectTrigger size="xs" aria-label="历史窗口">
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {WINDOWS.map((days) => (
                <SelectItem key={days} value={days}>
                  {days}个交易日
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </Field>
        <Field caption="截至日期">
          <DateTimePicker
            hideTime
            autoApplyOnSelect
            timezone={SHANGHAI_TIME_ZONE}
            locale={zhCN}
            weekStartsOn={0}
            disabledDates={{ dayOfWeek: [0, 6] }}
            max={contract && dateOf(contract.last_date)}
            value={end ? dateOf(end) : undefined}
            onChange={(day) => {
              const chosen = day ? formatTime(day, TIME_FORMATS.DAY) : '';
              // The last day moves on with the contract.
              setChosenEnd(chosen === contract?.last_date ? '' : chosen);
            }}
            renderTrigger={() => (
              <Button
                variant="outline"
                size="xs"
                aria-label="历史截至日期"
                className="w-32 justify-start tabular-nums"
              >
                <CalendarIcon className="text-muted-foreground" />
                {end || '选择日期'}
              </Button>
            )}
          />
        </Field>
        <Button variant="outline" size="xs" disabled={isFetching} onClick={refresh}>
          <RefreshCwIcon className={cn('size-3.5', isFetching && 'animate-spin')} />
          {isFetching ? '更新中' : '刷新'}
        </Button>
      </header>
      {body()}
    </section>
  );
}
