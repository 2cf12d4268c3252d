/*
 * Switches the page's store between products and sectors. The active tab is read through a
 * subscription, so a change made elsewhere shows here too.
 */
import { PillTabs } from '@/components/navigation/PillTabs';
import { trackGexOiActivated } from '../../../ground/session/page-events';
import { type OiViewMode, useOiStore } from '../data/panorama-store';

const VIEW_TABS: { key: OiViewMode; label: string }[] = [
  { key: 'symbol', label: '品种' },
  { key: 'sector', label: '板块' },
];

export function WorkbenchViewTabs() {
  const viewMode = useOiStore((state) => state.viewMode);
  return (
    <PillTabs
      items={VIEW_TABS}
      activeKey={viewMode}
      onChange={(mode) => {
        // Within a handler, getState reaches the action without another subscription.
        useOiStore.getState().setViewMode(mode);
        trackGexOiActivated('view_mode');
      }}
    />
  );
}
