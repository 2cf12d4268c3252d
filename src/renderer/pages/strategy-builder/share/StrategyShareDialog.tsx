import { toast } from '@/components/toast/toast';
import { SHARE_CARD_WIDTH } from '../../../shared/market-parts/share/ShareCard';
import { ShareCardFit } from '../../../shared/market-parts/share/ShareCardFit';
import { ShareDialog } from '../../../shared/market-parts/share/ShareDialog';
import { ShareUrlBar } from '../../../shared/market-parts/share/ShareUrlBar';
import { type ShareOutcome, trackShareLinkCopied } from '../../../shared/market-parts/share/track-share';
import { useContentShareUrl } from '../../../shared/market-parts/share/use-content-share-url';
import { StrategyChart } from '../../../shared/payoff/chart/StrategyChart';
import { useStrategyBuilderContext } from '../session/builder-context';
import type { ShareSnapshot } from '../session/share-snapshot';
import { getChartView } from '../view/chart-view';
import { STRATEGY_SHARE_CHART_HEIGHT, StrategyShareCard } from './StrategyShareCard';
import { shareFactsOf } from './share-facts';

interface Props {
  snapshot: ShareSnapshot;
  onClose: () => void;
}

const NOTICE_MS = 2000;

/** Previews the strategy as it is shared, with its public link. */
export default function StrategyShareDialog({ snapshot, onClose }: Props) {
  const builder = useStrategyBuilderContext();
  const { viewConfig } = builder;
  const { url, ready } = useContentShareUrl(snapshot.url);
  const facts = shareFactsOf(snapshot, viewConfig.mode);

  const tellCopied = ({ outcome }: { outcome: ShareOutcome }) => {
    const duration = NOTICE_MS;
    if (outcome === 'success') {
      toast('策略链接已复制', { description: '对方打开后会直接生成这个策略', duration });
    } else {
      toast.error('复制策略链接失败', { description: '无法复制内容', duration });
    }
    trackShareLinkCopied({ ...facts, has_share_invite: url.includes('shareInvite='), outcome });
  };

  const chart = viewConfig.mode === 'chart' ? getChartView(builder) : undefined;
  return (
    <ShareDialog
      open
      onOpenChange={(isOpen) => !isOpen && onClose()}
      title="分享策略"
      description="预览策略分享图并复制链接"
    >
      <ShareCardFit>
        <StrategyShareCard
          {...snapshot}
          url={url}
          metrics={builder.profitStats ?? {}}
          table={builder.tableData}
          outputType={viewConfig.outputType}
          priceFormat={viewConfig.priceFormat}
          optionDecimals={viewConfig.optionDecimals}
          chart={
            chart && (
              <StrategyChart
                {...chart}
                containerWidth={SHARE_CARD_WIDTH}
                containerHeight={STRATEGY_SHARE_CHART_HEIGHT}
              />
            )
          }
        />
      </ShareCardFit>
      <ShareUrlBar url={url} disabled={!ready} onCopied={tellCopied} />
    </ShareDialog>
  );
}
