import { SquareArrowOutUpRightIcon } from 'lucide-react';
import { TooltipContents } from '../../../ground/shortcuts/help-texts';
import type { OverviewSummary } from '../data/overview-summary';
import { NearExpiryLegend } from './NearExpiryLegend';
import { PercentileGaugePanel } from './PercentileGaugePanel';
import { percentileBand } from './percentile-band';
import { SplitBar } from './SplitBar';

interface Props {
  summary: OverviewSummary;
  onOpenPanorama: () => void;
  isPanoramaView?: boolean;
}

/** How prices and volatilities stand across the products on the page; a press opens them as a chart. */
export function MarketOverviewCard({ summary, onOpenPanorama, isPanoramaView = false }: Props) {
  const { meanAtmvPercentile: valuation, meanSkewPercentile: skew } = summary;
  return (
    <section className="group/card relative flex flex-col rounded-lg border bg-card p-3">
      {/* Lies under all of the card: the tips on it are controls of their own. */}
      <button
        type="button"
        aria-label="查看价波四象限"
        onClick={onOpenPanorama}
        className="absolute inset-0 rounded-lg hover:bg-foreground/2"
      />
      <div className="pointer-events-none relative flex flex-1 flex-col gap-2">
        <h2 className="flex items-center justify-between text-sm font-semibold">
          价波概览
          {!isPanoramaView && (
            <SquareArrowOutUpRightIcon
              aria-hidden="true"
              className="size-3.5 text-muted-foreground group-hover/card:text-foreground"
            />
          )}
        </h2>
        <div className="grid flex-1 grid-cols-2 gap-3">
          <div className="flex flex-col gap-2">
            <PercentileGaugePanel
              label="隐波百分位"
              tip={TooltipContents.market_ivp_mean}
              value={valuation}
              band={valuation === null ? undefined : percentileBand(valuation, ['便宜', '中性', '偏贵'])}
            />
            <PercentileGaugePanel
              label="偏度百分位"
              tip={TooltipContents.market_skew_mean}
              value={skew}
              band={
                skew === null ? undefined : percentileBand(skew, ['偏空', '中性', '偏多'], 'var(--zent-skew)')
              }
            />
          </div>
          {/* Texts with a title take the pointer from the button. */}
          {/* biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: the keyboard has the button */}
          <div onClick={onOpenPanorama} className="flex flex-col justify-between gap-2">
            <span className="text-2xs text-muted-foreground">
              <span className="pointer-events-auto" title="价格涨跌按当日涨幅；隐波升降按隐波日变化">
                今日变化
              </span>
            </span>
            <SplitBar
              leftLabel="价格涨"
              rightLabel="价格跌"
              left={summary.upCount}
              right={summary.downCount}
            />
            <SplitBar
              leftLabel="隐波升"
              rightLabel="隐波降"
              left={summary.ivUpCount}
              right={summary.ivDownCount}
            />
            <Counts {...summary} />
          </div>
        </div>
      </div>
    </section>
  );
}

const Rule = () => <span aria-hidden="true" className="h-3 w-px bg-border" />;

function Counts({ count, sectorCount, nearExpiryCount }: OverviewSummary) {
  return (
    <p className="flex flex-wrap items-center gap-x-2 text-2xs">
      <span>品种 {count}</span>
      <Rule />
      <span>板块 {sectorCount}</span>
      {nearExpiryCount > 0 && (
        <>
          <Rule />
          <NearExpiryLegend count={nearExpiryCount} />
        </>
      )}
    </p>
  );
}
