import { useMemo, useState } from 'react';
import type { IntercommoditySpreadDetail } from '@/http/spreads/spreads-api';
import { useFilterData } from '../../../shared/market-parts/filters/use-filter-data';
import {
  isObserved,
  legSource,
  legTime,
  quoteSource,
} from '../../../shared/spread-matrix/rules/quote-source';
import {
  percentText,
  quoteTime,
  quoteTimeBeijing,
  spreadCompact,
  spreadNumber,
  spreadSigned,
} from '../../../shared/spread-matrix/rules/spread-texts';
import { DetailFigure, DetailNotice, DetailReadingBanner } from '../../../shared/spread-matrix/views/blocks';
import { YearOverlay } from '../../../shared/spread-matrix/views/chart/YearOverlay';
import type { OverlayDensity } from '../../../shared/spread-matrix/views/chart/year-lines';
import { PositionStatus } from '../../../shared/spread-matrix/views/PositionStatus';
import { icMonthLong, icPairLabel } from '../pairs/pair-texts';
import { DetailChartTabs, type DetailChartView } from './DetailChartTabs';
import { buildIntradayRows } from './intraday-rows';
import { MinuteSpreadChart } from './MinuteSpreadChart';
import { PositionBandChart } from './PositionBandChart';
import { pairReading } from './pair-reading';

type Data = IntercommoditySpreadDetail;

function Leg({ data, leg }: { data: Data; leg: 'a' | 'b' }) {
  const { pair, latest, contracts } = data;
  const side = leg === 'a' ? 'near' : 'far';
  const product = leg === 'a' ? pair.product_a : pair.product_b;
  const { options } = useFilterData({ type: 'exchange', includeAll: false });
  const exchange = options.find(({ value }) => value === product.exchange)?.label ?? product.exchange;
  const contract = contracts.find(({ role }) => role === leg);
  const own = legSource(latest, side);
  const source = {
    basis: own.basis ?? contract?.quote_basis,
    quoted: own.quoted ?? contract?.quote_ts,
    observed: own.observed ?? contract?.observed_ts,
  };
  return (
    <div className="grid min-w-0 flex-1 gap-0.5">
      <p className="text-xs">
        <span className="mr-1.5 rounded-sm bg-muted px-1 font-semibold">{leg.toUpperCase()}</span>
        {product.name} <span className="text-muted-foreground">· {exchange}</span>
      </p>
      <p className="flex items-baseline gap-2">
        <strong className="font-mono text-base">
          {spreadNumber(latest[`${side}_close`] ?? contract?.price)}
        </strong>
        <span className="text-2xs text-muted-foreground">{pair.unit}</span>
        <span className="font-mono text-xs">
          {latest[`${side}_contract`] ?? contract?.contract_id ?? '暂无可用合约'}
        </span>
      </p>
      <p className="text-2xs text-muted-foreground">
        {isObserved(source) ? 'CTP' : '成交'} {quoteTimeBeijing(legTime(source))}
      </p>
    </div>
  );
}

function Chart({ data, view, density }: { data: Data; view: DetailChartView; density: OverlayDensity }) {
  const { intraday, selected_year: year, meta, pair } = data;
  const minutes = useMemo(
    () =>
      buildIntradayRows(
        intraday,
        quoteTimeBeijing,
        (point) => `A ${quoteSource(legSource(point, 'near'))} / B ${quoteSource(legSource(point, 'far'))}`,
      ),
    [intraday],
  );
  if (view === 'minute') {
    return (
      <MinuteSpreadChart
        data={minutes}
        emptyText={`${meta.snapshot_date} 暂无分钟价差`}
        lineName={`A−B / ${pair.unit}`}
      />
    );
  }
  if (view === 'years') {
    return (
      <YearOverlay
        key={`${data.family.id}@${year}`}
        series={data.overlay}
        emptyText="暂无历年价差"
        ariaLabel="历年价差对照"
        cursorLabel="相对共同交割月首日"
        density={density}
      />
    );
  }
  return (
    <PositionBandChart
      chart={data.chart}
      dayLabel="距共同交割月首日"
      formatSampleTime={quoteTimeBeijing}
      bandName="全历史同期 P10–P90"
      yearLineName={`${year} 年 A−B`}
      nearLeg="A"
      farLeg="B"
    />
  );
}

interface Props {
  data: Data;
  /** Places the spread among the last five years instead of all. */
  recent: boolean;
  overlayDensity?: OverlayDensity;
}

/** What two products cost against one another in a month, now and in earlier years. */
export function IntercommodityDetail({ data, recent, overlayDensity = 'sheet' }: Props) {
  const [view, setView] = useState<DetailChartView>('position');
  const { pair, latest, reference, recent_reference: lately, change_5: change } = data;
  return (
    <div className="grid gap-3">
      <DetailReadingBanner
        eyebrow={`${icPairLabel(pair)} · ${pair.unit}`}
        title={pairReading(pair, latest.spread)}
        subtitle={icMonthLong(data.actual_delivery_month)}
      />
      <div className="flex flex-wrap items-center gap-3 rounded-md border px-3 py-2">
        <Leg data={data} leg="a" />
        <span role="img" aria-label="减去" className="hidden text-xl text-muted-foreground @md:block">
          −
        </span>
        <Leg data={data} leg="b" />
      </div>
      <dl className="grid grid-cols-2 rounded-md border @2xl:grid-cols-4">
        <DetailFigure
          caption="A − B"
          value={spreadSigned(latest.spread)}
          note={`${pair.unit} · ${quoteTime(latest.sample_ts)}`}
        />
        <DetailFigure
          caption="全历史位置"
          value={percentText(reference.percentile)}
          note={`${reference.n_years} 年 · ${reference.n_days} 组`}
        />
        <DetailFigure
          caption="近五年位置"
          value={percentText(lately.percentile)}
          note={`${lately.n_years} 年`}
        />
        <DetailFigure
          caption="近 5 次变化"
          value={spreadCompact(change?.value)}
          note={change ? `对比 ${change.from_date}` : '样本不足'}
        />
      </dl>
      {!data.sample_is_snapshot_date && (
        <DetailNotice>历史观察 {latest.trading_day ?? data.selected_year}</DetailNotice>
      )}
      <PositionStatus
        latest={latest}
        position={recent ? lately : reference}
        missingText={`${recent ? '近五年' : '历史'}同期样本不足`}
      />
      <DetailChartTabs
        view={view}
        onChange={setView}
        ariaLabel="跨品种图表视图"
        minuteLabel="当日分钟"
        axisHint={view === 'minute' ? data.meta.snapshot_date : ''}
      />
      <Chart data={data} view={view} density={overlayDensity} />
    </div>
  );
}
