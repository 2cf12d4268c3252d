/*
 * Draws the bar at the top of the volatility page: product search, the switch between 2D and 3D,
 * the overlay of past days and the help drawer. It keeps no state of its own. The view mode goes
 * to the shared settings, a chosen product becomes a navigation, and the history props are handed
 * through to their control.
 */
import { BoxIcon, ChartLineIcon } from 'lucide-react';
import { MoreMenuContainer } from '@/components/decorative/MoreMenuContainer';
import { type PillTabItem, PillTabs } from '@/components/navigation/PillTabs';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { teachingDocs } from '../../../ground/help/documents/teaching-docs';
import { TeachingMarkdownHelpDrawer } from '../../../ground/help/drawer/TeachingMarkdownHelpDrawer';
import { useNavigation } from '../../../ground/navigation/navigation';
import { DesktopSymbolSelector } from '../../../shared/search/selector/DesktopSymbolSelector';
import { useSymbolFilterData } from '../../../shared/watchlist/use-symbol-filter-data';
import page from '../volatility-analysis.page';
import { useVolatilityAnalysisSettings, type ViewMode } from './settings';
import {
  VolatilityHistoryOverlayControl,
  type VolatilityHistoryOverlayControlProps,
} from './VolatilityHistoryOverlayControl';

/**
 * The keys are the stored view modes themselves, so a chosen tab is passed to setViewMode without
 * translation.
 */
const VIEW_MODES: readonly PillTabItem<ViewMode>[] = [
  { key: '2d', label: '2D', icon: <ChartLineIcon /> },
  { key: '3d', label: '3D', icon: <BoxIcon /> },
];

interface Props {
  profile: ProductProfile;
  /**
   * Comes from the page's data hook and is only passed on, so the toolbar needs to know nothing of
   * how past days load.
   */
  history: VolatilityHistoryOverlayControlProps;
}

/**
 * The selector is given the front month, or the first available expiration when that is empty;
 * with no expirations at all it gets undefined. A chosen product is encoded before it joins the
 * page path, so that a special character cannot break the route.
 */
export function VolatilityAnalysisToolbar({ profile, history }: Props) {
  const { viewMode, setViewMode } = useVolatilityAnalysisSettings();
  const { push } = useNavigation();
  const data = useSymbolFilterData();
  return (
    <div className="sticky top-0 z-20 flex flex-wrap items-center gap-x-4 gap-y-1 border-b bg-background px-3 py-1.5">
      <div className="min-w-fit flex-1">
        <DesktopSymbolSelector
          data={data}
          activeProfile={profile}
          currentExpiration={profile.frontMonthExp || profile.availableExpirations[0]?.exp}
          onSelect={({ productUnd }) => push(`${page.path}/${encodeURIComponent(productUnd)}`)}
        />
      </div>
      <div className="flex items-center gap-2">
        <span className="text-muted-foreground">视图模式</span>
        <PillTabs items={VIEW_MODES} activeKey={viewMode} onChange={setViewMode} />
      </div>
      <div className="flex min-w-fit flex-1 items-center justify-end gap-1.5">
        <MoreMenuContainer
          actions={[
            {
              type: 'custom',
              key: 'history',
              // Spreads the whole control object, so new fields of it arrive without a change
              // here.
              render: () => <VolatilityHistoryOverlayControl {...history} />,
            },
          ]}
        />
        <TeachingMarkdownHelpDrawer
          title="波动率曲面功能说明"
          markdown={teachingDocs.volatility}
          sectionIdPrefix="vol-analysis-help-"
        />
      </div>
    </div>
  );
}
