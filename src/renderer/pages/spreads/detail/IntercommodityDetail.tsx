import { useMemo, useState } from 'react';
import type { IntercommoditySpreadDetail } from '@/http/spreads/spreads-api';
import { useFilterData } from '../../../shared/market-parts/filters/use-filter-data';
import {
  isObserved,
  legQuote,
  legSource,
  legTime,
  quoteSource,
} from '../../../shared/spread-matrix/rules/quote-source';
import {
  quoteTime,
  quoteTimeBeijing,
  spreadNumber,
  spreadSigned,
} from '../../../shared/spread-matrix/rules/spread-texts';
import { DetailNotice, DetailReadingBanner } from '../../../shared/spread-matrix/views/blocks';
import { YearOverlay } from '../../../shared/spread-matrix/views/chart/YearOverlay';
import type { OverlayDensity } from '../../../shared/spread-matrix/views/chart/year-lines';
import { PositionStatus } from '../../../shared/spread-matrix/views/PositionStatus';
import { SpreadFigures } from '../../../shared/spread-matrix/views/SpreadFigures';
import { icMonthLong, icPairLabel } from '../pairs/pair-texts';
import { DetailChartTabs, type DetailChartView } from './DetailChartTabs';
import { buildIntradayRows } from './intraday-rows';
import { MinuteSpreadChart } from './MinuteSpreadChart';
import { PositionBandChart } from './PositionBandChart';
import { pairReading } from './pair-reading';

type Data = IntercommoditySpreadDetail;

function Leg({ data, leg }: { data: Data; leg: 'a' | 'b' }) {
  const { pair } = data;
  const { price, code, source } = legQuote(data, leg === 'a' ? 'near' : 'far', leg);
  const product = leg === 'a' ? pair.product_a : pair.product_b;
  const { options } = useFilterData({ type: 'exchange', includeAll: false });
  const exchange = options.find(({ value }) => value === product.exchange)?.label ?? product.exchange;
  return (
    <div className="grid min-w-0 flex-1 gap-0.5">
      <p className="text-xs">
        <span className="mr-1.5 rounded-sm bg-muted px-1 font-semibold">{leg.toUpperCase()}</span>
        {product.name} <span className="text-muted-foreground">· {exchange}</span>
      </p>
      <p className="flex items-baseline gap-2">
        <strong className="font-mono text-base">{spreadNumber(price)}</strong>
        <span className="text-2xs text-muted-foreground">{pair.unit}</span>
        <span className="font-mono text-xs">{code ?? '暂无可用合约'}</span>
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
  const { pair, latest, reference, recent_reference: lately } = data;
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
      <SpreadFigures
        data={data}
        spread={{
          caption: 'A − B',
          value: spreadSigned(latest.spread),
          note: `${pair.unit} · ${quoteTime(latest.sample_ts)}`,
        }}
      />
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
