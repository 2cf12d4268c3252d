import { Share2Icon } from 'lucide-react';
import { toast } from '@/components/toast/toast';
import { Button } from '@/ui/Button';
import { normalizeSharePath } from '../../../shared/market-parts/share/share-url';
import { trackSharePanelOpened } from '../../../shared/market-parts/share/track-share';
import { useStrategyBuilderContext } from '../session/builder-context';

const NO_LEGS = '请先添加合约';

/** Shares the strategy on the screen. */
export function StrategyShareButton() {
  const { hasShareableLegs, buildShareSnapshot, viewConfig } = useStrategyBuilderContext();
  const open = () => {
    const snapshot = buildShareSnapshot();
    if (!snapshot) {
      toast.info(NO_LEGS);
      return;
    }
    trackSharePanelOpened({
      share_kind: 'strategy',
      source: 'strategy_share_button',
      path: normalizeSharePath(snapshot.url),
      leg_count: snapshot.legs.length,
      has_underlying: snapshot.legs.some(({ remaining }) => remaining === undefined),
      view_mode: viewConfig.mode,
    });
    // The dialog opens here, with `snapshot`, until it is closed.
    toast.info('策略分享还在开发中');
  };
  return (
    <span title={hasShareableLegs ? undefined : NO_LEGS}>
      <Button variant="ghost" size="mini" disabled={!hasShareableLegs} onClick={open}>
        <Share2Icon />
        分享
      </Button>
    </span>
  );
}
