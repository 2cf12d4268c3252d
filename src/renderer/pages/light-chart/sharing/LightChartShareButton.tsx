import { Share2Icon } from 'lucide-react';
import { useState } from 'react';
import { ShinyButton } from '@/components/decorative/ShinyButton';
import { toChartYYMM } from '@/shared-core/instruments/expiry';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { buildLightChartPath } from '../../../ground/navigation/page-paths';
import { useOptionQuoteMetrics } from '../../../shared/market-parts/option-metrics/use-option-quote-metrics';
import { ContentShareDialog } from '../../../shared/market-parts/share/ContentShareDialog';
import {
  type ChartStageView,
  type LightChartSymbol,
  useChart,
  useChartMode,
  useChartSettings,
} from '../page-contract';
import { chartSelectors } from '../store/chart-store';
import { captureLightChartNode } from './capture-light-chart';
import { LightChartShareCard } from './LightChartShareCard';
import { buildChartShareViewMeta } from './share-view';

interface Props {
  symbol: LightChartSymbol;
  stage: ChartStageView;
}

/** Takes a picture of the chart and shows it on a card to be shared. */
export function LightChartShareButton({ symbol, stage: { stageRef, isReady } }: Props) {
  const [shared, setShared] = useState<{ chartImageUrl: string | undefined }>();
  const button = (
    <ShinyButton
      aria-label="分享"
      disabled={!isReady}
      className="h-7 px-3 text-xs"
      onClick={() =>
        // Before the dialog covers it.
        setShared({ chartImageUrl: stageRef.current ? captureLightChartNode(stageRef.current) : undefined })
      }
    >
      <Share2Icon aria-hidden="true" className="size-3.5" />
      分享
    </ShinyButton>
  );
  return (
    <>
      {isReady ? (
        button
      ) : (
        <Tooltip>
          <TooltipTrigger asChild>
            <span>{button}</span>
          </TooltipTrigger>
          <TooltipContent>图表加载中</TooltipContent>
        </Tooltip>
      )}
      {shared && <LightChartShareDialog {...shared} symbol={symbol} onClose={() => setShared(undefined)} />}
    </>
  );
}

interface DialogProps {
  symbol: LightChartSymbol;
  chartImageUrl: string | undefined;
  onClose: () => void;
}

function LightChartShareDialog({ symbol, chartImageUrl, onClose }: DialogProps) {
  const { profile, expiry } = symbol;
  const { productUnd } = profile;
  const { metrics } = useOptionQuoteMetrics(productUnd, expiry);
  const price = useChart(chartSelectors.priceSeries);
  const mode = useChartMode(symbol);
  const enabled = useChartSettings((state) => state.enabledIndicators);
  const hasExpectedMoves = useChartSettings((state) => state.showExpectedMoveLines);
  return (
    <ContentShareDialog
      path={buildLightChartPath(productUnd, expiry) ?? `/chart/light/${productUnd}`}
      name="行情"
      facts={{
        share_kind: 'market',
        source: 'light_chart_share_button',
        product_und: productUnd,
        expiry: toChartYYMM(expiry),
      }}
      renderCard={(url) => (
        <LightChartShareCard
          url={url}
          symbol={symbol}
          price={price}
          metrics={metrics}
          chartImageUrl={chartImageUrl}
          view={buildChartShareViewMeta(mode, enabled, hasExpectedMoves)}
        />
      )}
      onClose={onClose}
    />
  );
}
