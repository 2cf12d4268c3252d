/*
 * Shows a preview card and a link bar for one shared page, and reports the opening and each copy
 * attempt. The link comes from useContentShareUrl; the card is drawn with whatever url there is,
 * while the bar stays disabled until the link is ready.
 */
import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { toast } from '@/components/toast/toast';
import { ShareCardFit } from './ShareCardFit';
import { ShareDialog } from './ShareDialog';
import { ShareUrlBar } from './ShareUrlBar';
import { normalizeSharePath } from './share-url';
import { type ShareOutcome, trackShareLinkCopied, trackSharePanelOpened } from './track-share';
import { useContentShareUrl } from './use-content-share-url';

interface Props {
  /** On the public web site. */
  path: string;
  /** What is shared: 波动率. */
  name: string;
  /** For the usage figures. */
  facts: {
    readonly share_kind: 'market' | 'volatility';
    readonly source: string;
    readonly product_und: string;
    readonly expiry: string;
  };
  renderCard: (url: string) => ReactNode;
  onClose: () => void;
}

const NOTICE_MS = 2000;

/** Previews what is shared of a product, with its public link. Made anew for each opening. */
export function ContentShareDialog({ path, name, facts, renderCard, onClose }: Props) {
  const { url, ready } = useContentShareUrl(path);
  const allFacts = {
    ...facts,
    path: normalizeSharePath(url),
    has_share_invite: url.includes('shareInvite='),
  };
  // An effect event reads the current facts without being a dependency, so the effect below runs
  // on mount and not again when the link changes. The opening is therefore reported with the link
  // known at that time.
  const noteOpening = useEffectEvent(() => trackSharePanelOpened(allFacts));
  useEffect(() => noteOpening(), []);

  const tellCopied = ({ outcome }: { outcome: ShareOutcome }) => {
    const duration = NOTICE_MS;
    if (outcome === 'success') {
      toast(`${name}链接已复制`, { description: `对方打开后可查看对应${name}`, duration });
    } else {
      toast.error(`复制${name}链接失败`, { description: '无法复制内容', duration });
    }
    // Reported for failures too, with the outcome beside the facts.
    trackShareLinkCopied({ ...allFacts, outcome });
  };
  return (
    <ShareDialog
      open
      onOpenChange={(open) => !open && onClose()}
      title={`分享${name}`}
      description={`预览${name}分享图并复制链接`}
    >
      <ShareCardFit>{renderCard(url)}</ShareCardFit>
      <ShareUrlBar url={url} disabled={!ready} onCopied={tellCopied} />
    </ShareDialog>
  );
}
