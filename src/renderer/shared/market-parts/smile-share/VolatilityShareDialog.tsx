import { useEffect, useEffectEvent } from 'react';
import { toast } from '@/components/toast/toast';
import { useOptionQuoteMetrics } from '../option-metrics/use-option-quote-metrics';
import { ShareCardFit } from '../share/ShareCardFit';
import { ShareDialog } from '../share/ShareDialog';
import { ShareUrlBar } from '../share/ShareUrlBar';
import { normalizeSharePath } from '../share/share-url';
import { type ShareOutcome, trackShareLinkCopied, trackSharePanelOpened } from '../share/track-share';
import { useContentShareUrl } from '../share/use-content-share-url';
import { VolatilityShareCard, type VolatilityShareCardProps } from './VolatilityShareCard';

interface Props extends Pick<VolatilityShareCardProps, 'chart' | 'title' | 'productUnd' | 'chartImageUrl'> {
  onClose: () => void;
}

const NOTICE_MS = 2000;

/** Previews what is shared, with the public link of the product's volatilities. */
export function VolatilityShareDialog({ onClose, ...content }: Props) {
  const { chart, productUnd } = content;
  const { url, ready } = useContentShareUrl(`/volatility/analysis/${encodeURIComponent(productUnd)}`);
  const { metrics } = useOptionQuoteMetrics(productUnd, chart.currentExpiry);
  const facts = {
    share_kind: 'volatility',
    source: 'volatility_chart_expanded',
    path: normalizeSharePath(url),
    product_und: productUnd,
    expiry: chart.currentExpiry,
    has_share_invite: url.includes('shareInvite='),
  } as const;
  const noteOpening = useEffectEvent(() => trackSharePanelOpened(facts));
  useEffect(() => noteOpening(), []);

  const tellCopied = ({ outcome }: { outcome: ShareOutcome }) => {
    const duration = NOTICE_MS;
    if (outcome === 'success') {
      toast('波动率链接已复制', { description: '对方打开后可查看对应波动率', duration });
    } else {
      toast.error('复制波动率链接失败', { description: '无法复制内容', duration });
    }
    trackShareLinkCopied({ ...facts, outcome });
  };
  return (
    <ShareDialog
      open
      onOpenChange={(open) => !open && onClose()}
      title="分享波动率"
      description="预览波动率分享图并复制链接"
    >
      <ShareCardFit>
        <VolatilityShareCard {...content} url={url} metrics={metrics} />
      </ShareCardFit>
      <ShareUrlBar url={url} disabled={!ready} onCopied={tellCopied} />
    </ShareDialog>
  );
}
