import { Share2Icon } from 'lucide-react';
import { lazy, Suspense, useState } from 'react';
import { ShinyButton } from '@/components/decorative/ShinyButton';
import { toast } from '@/components/toast/toast';
import { trackSharePanelOpened } from '../../../shared/market-parts/share/track-share';
import { useStrategyBuilderContext } from '../session/builder-context';
import type { ShareSnapshot } from '../session/share-snapshot';
import { shareFactsOf } from '../share/share-facts';

const StrategyShareDialog = lazy(() => import('../share/StrategyShareDialog'));

const NO_LEGS = '请先添加合约';

/** Shares the strategy on the screen. */
export function StrategyShareButton() {
  const { hasShareableLegs, buildShareSnapshot, viewConfig } = useStrategyBuilderContext();
  const [shared, setShared] = useState<ShareSnapshot>();
  const open = () => {
    const snapshot = buildShareSnapshot();
    if (!snapshot) {
      toast.info(NO_LEGS);
      return;
    }
    trackSharePanelOpened(shareFactsOf(snapshot, viewConfig.mode));
    setShared(snapshot);
  };
  return (
    <span title={hasShareableLegs ? undefined : NO_LEGS}>
      <ShinyButton disabled={!hasShareableLegs} className="h-5.5 px-2 text-2xs" onClick={open}>
        <Share2Icon aria-hidden="true" className="size-3" />
        分享
      </ShinyButton>
      {shared && (
        <Suspense>
          <StrategyShareDialog snapshot={shared} onClose={() => setShared(undefined)} />
        </Suspense>
      )}
    </span>
  );
}
