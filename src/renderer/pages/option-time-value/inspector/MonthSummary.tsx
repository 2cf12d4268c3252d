/*
 * Lays out a month's head and totals from the summary that the inspector has loaded; the point
 * adds only the names. Nothing is summed here: amounts and coverage arrive finished and are just
 * formatted. Unknown figures have to stay distinct from zero, so null becomes a dash where the
 * days and the coverage are written.
 */
import type { TimeValuePoint } from '@/http/time-value/time-value-contract';
import { EXCHANGES, formatCount, formatMoney, formatPercent } from '../model/texts';
import type { MonthDetail } from './use-month-detail';

/**
 * A state that is missing or not listed here reads as '部分可用'. When isOutdated is set, '上一快照' takes
 * the place of them all.
 */
const FRESHNESS: Readonly<Record<string, string>> = {
  realtime: '实时',
  eod: '收盘快照',
  unavailable: '暂无严格报价汇总',
};

/**
 * Takes finished text, so units belong in the label and the formatting is up to the caller.
 */
const Tile = ({ label, value }: { label: string; value: string }) => (
  <div className="rounded-md border px-3 py-2">
    <p className="text-[11px] text-muted-foreground">{label}</p>
    <p className="text-sm font-semibold tabular-nums">{value}</p>
  </div>
);

interface Props {
  point: TimeValuePoint;
  summary: MonthDetail['summary'];
  /** Newer figures could not be loaded. */
  isOutdated: boolean;
}

/** The month's totals over all open positions, and how many of its contracts they rest on. */
export function MonthSummary({ point, summary, isOutdated }: Props) {
  // The expiry's month and day are cut out of the string without a time zone conversion:
  // '2026-04-15' gives '04/15'. Calendar days below zero, after the expiry, are shown as 0.0;
  // trading days are shown as they come.
  const { metrics, coverage, expiry_at, dte_calendar_now, dte_trading_now } = summary;
  // A fraction, not a percentage: 0.874 is written as 87% and fills 87.4% of the bar. With null
  // the bar is empty just as with 0, and only the dash tells them apart.
  const covered = coverage.eligible_fraction;
  return (
    <>
      <p className="flex justify-between text-muted-foreground">
        <span>
          {EXCHANGES[point.exchange]} · {point.name}
        </span>
        <span>{isOutdated ? '上一快照' : (FRESHNESS[summary.freshness ?? ''] ?? '部分可用')}</span>
      </p>
      <div>
        <h2 className="text-base font-semibold">
          {point.series}{' '}
          <span className="text-xs font-normal text-muted-foreground">
            {expiry_at ? `${expiry_at.slice(5, 10).replace('-', '/')} 到期` : '到期日待确认'}
          </span>
        </h2>
        <p className="text-muted-foreground">
          当前剩余 {dte_calendar_now === null ? '—' : Math.max(0, dte_calendar_now).toFixed(1)} 自然日 ·{' '}
          {dte_trading_now ?? '—'} 交易日
        </p>
      </div>
      <div className="grid grid-cols-[repeat(auto-fit,minmax(180px,1fr))] gap-2">
        <Tile label="24小时时间价值减少占比" value={formatPercent(metrics.decay_24h_pct)} />
        <Tile label="持仓时间价值合计 / 元" value={formatMoney(metrics.time_value_cny)} />
        <Tile label="1小时预计减少合计 / 元" value={formatMoney(metrics.decay_1h_cny)} />
        <Tile label="24小时预计减少合计 / 元" value={formatMoney(metrics.decay_24h_cny)} />
      </div>
      <p className="text-muted-foreground">
        上方为市场持仓加权合计，非单手金额；只含通过严格报价检查且持仓量可用的{' '}
        {formatCount(coverage.weighted_contracts)} 个合约。
        减少占比以持仓时间价值合计为分母，固定标的价格、波动率与利率，从各报价时点起算并截至到期。
      </p>
      <div>
        <p className="flex justify-between">
          <span>
            通过严格报价检查 {formatCount(coverage.eligible_contracts)} /{' '}
            {formatCount(coverage.known_contracts)}
          </span>
          <span>{covered === null ? '—' : `${(covered * 100).toFixed(0)}%`}</span>
        </p>
        <div className="mt-1 h-1 overflow-hidden rounded-full bg-muted">
          <div className="h-full bg-primary" style={{ width: `${(covered ?? 0) * 100}%` }} />
        </div>
      </div>
    </>
  );
}
