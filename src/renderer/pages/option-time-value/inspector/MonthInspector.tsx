/*
 * Shows one month below the field: totals, a setting for contracts without a volatility, the
 * explained contract and a paged table of strikes. The month's detail comes from useMonthDetail;
 * buildReferences turns its contracts into estimates, filterReferences narrows them to the range,
 * and a page is cut from the result. The picked contract, the page and the assumed volatility are
 * state of this component, while the stake belongs to the parent. A failed update keeps the older
 * detail on screen with a notice.
 */
import { ChevronLeftIcon, ChevronRightIcon } from 'lucide-react';
import { useMemo, useState } from 'react';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import type { TimeValueRange } from '@/http/time-value/time-value-api';
import type { TimeValuePoint } from '@/http/time-value/time-value-contract';
import { Button } from '@/ui/Button';
import { buildReferences } from '../model/references';
import { formatCount, formatTime, ISSUE_NAMES } from '../model/texts';
import { MonthSummary } from './MonthSummary';
import { NumberField } from './NumberField';
import { TimeValueReferenceDetail } from './ReferenceDetail';
import { ReferenceTable, type Stake } from './ReferenceTable';
import { filterReferences, readAssumedVolatility } from './reference-rows';
import { type MonthDetail, useMonthDetail } from './use-month-detail';

const PAGE_SIZE = 100;

/**
 * snapshot, refreshRevision and onRefresh are handed on to useMonthDetail; onRefresh also serves
 * the retry buttons.
 */
interface Props {
  point: TimeValuePoint;
  range: TimeValueRange;
  snapshot: string;
  refreshRevision: number;
  onRefresh: () => unknown;
  stake: Stake;
  onStakeChange: (stake: Stake) => void;
}

/** One month in full: its totals, and every strike with what it rests on. */
export function MonthInspector({ point, range, stake, onStakeChange, ...source }: Props) {
  const { detail, error, isUpdating } = useMonthDetail({ series: point.series, range, ...source });
  const [offset, setOffset] = useState(0);
  const [picked, setPicked] = useState<string>();
  // Kept apart from the number below, so that the user can type through unfinished input while the
  // estimates go on using the last valid figure.
  const [assumedText, setAssumedText] = useState('20');
  const [assumed, setAssumed] = useState(20);

  // The field is in percent and the estimates take a fraction: 20 becomes 0.2. A new range alone
  // does not build the references again, it only filters them.
  const references = useMemo(
    () => detail && buildReferences(detail.contracts, detail.meta, assumed / 100),
    [detail, assumed],
  );
  const rows = useMemo(() => filterReferences(references ?? [], range), [references, range]);
  // A narrower range or a new snapshot can leave the offset beyond the end: 100 with 80 rows left
  // goes back to 0. Setting state during render makes React start over at once, and the condition
  // is then false, so this does not loop.
  if (offset > 0 && offset >= rows.length) setOffset(0);

  if (!detail) {
    // An error takes the whole place only while there is no detail to show. With one, it becomes
    // the notice above the older figures.
    if (error) return <LoadFailed title="数据暂时不可用" error={error} onRetry={source.onRefresh} />;
    return <Loading text="正在加载月份详情" />;
  }

  const page = rows.slice(offset, offset + PAGE_SIZE);
  const idOf = ({ contract }: (typeof rows)[number]) => contract.contract_id;
  // A pick is looked up in all filtered rows. If it is gone, nothing replaces it and a message
  // asks for a new choice, so the user does not take another contract for theirs. Without a pick,
  // the at-the-money call is shown if it is on this page, else the page's first row; an empty page
  // shows no contract.
  const shown = picked
    ? rows.find((row) => idOf(row) === picked)
    : (page.find((row) => idOf(row) === detail.atmCall) ?? page[0]);
  // Judges the text as typed, not the figure in use, which stays valid throughout.
  const isAssumedValid = readAssumedVolatility(assumedText) !== undefined;
  // Dropping the pick lets the detail follow the new page; otherwise it would go on explaining a
  // contract from the old one.
  const turn = (to: number) => {
    setOffset(to);
    setPicked(undefined);
  };

  return (
    <section aria-label="所选月份详情" className="grid gap-3 rounded-md border bg-card p-3">
      {error && (
        <RetryNotice onRetry={source.onRefresh} className="mx-0 mt-0">
          整月报价更新失败，当前参考值仍属于上一快照。
        </RetryNotice>
      )}
      <MonthSummary point={point} summary={detail.summary} isOutdated={error !== null} />
      <p className="text-muted-foreground">
        以下保留当前筛选内全部返回行权价。可提供参考估值 {rows.filter(({ amounts }) => amounts).length} /{' '}
        {rows.length} 档；未通过严格报价检查的合约仍可看参考金额，不计入上方持仓加权合计。
      </p>
      <details>
        <summary className="cursor-pointer">缺少波动率时的情景设置 · 假设年化波动率 {assumed}%</summary>
        <div className="mt-2 flex flex-wrap items-center gap-2 text-muted-foreground">
          <label htmlFor="assumed-volatility">假设年化波动率 / %</label>
          <NumberField
            id="assumed-volatility"
            size="xs"
            min={0.01}
            max={800}
            step="any"
            className="w-24"
            value={assumedText}
            onChange={({ target }) => {
              setAssumedText(target.value);
              // A rejected text leaves the assumed figure as it was; the warning below the setting
              // then names the figure still in use.
              setAssumed(readAssumedVolatility(target.value) ?? assumed);
            }}
          />
          <p>
            默认20%仅为可调整的情景假设，不是市场波动率；只影响本档及同月均无法识别波动率的行。已有报价与同月合约波动率优先。
          </p>
        </div>
      </details>
      {!isAssumedValid && (
        <p role="alert" className="text-warning">
          请填写大于0且不超过800%的假设波动率；当前仍按上一次有效值 {assumed}% 估算。
        </p>
      )}
      {isUpdating && (
        <p role="status" className="text-muted-foreground">
          正在更新整月报价，当前参考值仍属于上一快照。
        </p>
      )}
      {picked && !shown && isAssumedValid && (
        <p role="status" className="text-warning">
          原合约 {picked} 当前不在合约链或筛选中，请重新选择。
        </p>
      )}
      {shown && <TimeValueReferenceDetail reference={shown} />}
      <ReferenceTable
        rows={page}
        selected={shown && idOf(shown)}
        onPick={setPicked}
        stake={stake}
        onStakeChange={onStakeChange}
      />
      {(rows.length > PAGE_SIZE || offset > 0) && (
        <div className="flex items-center justify-center gap-2">
          <Button
            variant="ghost"
            size="icon-xs"
            title="上一页"
            aria-label="上一页"
            disabled={offset === 0}
            onClick={() => turn(Math.max(0, offset - PAGE_SIZE))}
          >
            <ChevronLeftIcon />
          </Button>
          <span className="tabular-nums">
            {Math.min(offset + 1, rows.length)}–{Math.min(offset + PAGE_SIZE, rows.length)} / {rows.length}
          </span>
          <Button
            variant="ghost"
            size="icon-xs"
            title="下一页"
            aria-label="下一页"
            disabled={offset + PAGE_SIZE >= rows.length}
            onClick={() => turn(offset + PAGE_SIZE)}
          >
            <ChevronRightIcon />
          </Button>
        </div>
      )}
      <Quality summary={detail.summary} />
    </section>
  );
}

/**
 * Lists how often each quality mark occurs. One contract can carry several, so the counts may add
 * up to more than the number of contracts.
 */
function Quality({ summary: { coverage, valuation_asof } }: { summary: MonthDetail['summary'] }) {
  // Most frequent first. A code without a name in ISSUE_NAMES is shown as it is.
  const issues = Object.entries(coverage.issue_counts).sort(([, a], [, b]) => b - a);
  return (
    <details className="text-muted-foreground">
      <summary className="cursor-pointer">数据质量与统计口径</summary>
      <div className="mt-2 grid max-w-96 gap-1">
        <p>
          汇总含通过严格报价检查且持仓量可用的 {formatCount(coverage.weighted_contracts)}{' '}
          个合约。缺失与零值分别显示。
        </p>
        {issues.map(([code, count]) => (
          <p key={code} className="flex justify-between">
            <span>{ISSUE_NAMES[code] ?? code}</span>
            <span className="tabular-nums">{count}</span>
          </p>
        ))}
        <p>报价时间：{formatTime(valuation_asof)}（北京时间）。同一合约可能有多项质量标记。</p>
      </div>
    </details>
  );
}
