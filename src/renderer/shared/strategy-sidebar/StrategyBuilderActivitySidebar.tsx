import { StarIcon } from 'lucide-react';
import { useState } from 'react';
import { StrategyBuilderIcon } from '../../ground/icons/feature-icons';
import type { WebStorageAdapter } from '../../ground/window/web-storage';
import { ActivitySidebar } from '../activity-sidebar/ActivitySidebar';
import type { SidebarSection } from '../activity-sidebar/sidebar-sections';
import { WatchlistFeature, WatchlistFeatureHeaderActions } from '../watchlist/WatchlistFeature';
import { StrategyMenu } from './StrategyMenu';
import { DEFAULT_STRATEGY_BUILDER_LAYOUT, type StrategyBuilderLayout } from './sidebar-layout';

interface Props {
  /** Hears product ":" month. */
  onWatchlistSelect?: (symbol: string) => void;
  showWatchlist?: boolean;
  strategyMenu?: { definitionId: number; onDefinitionChange: (definitionId: number) => void };
  layoutStorage?: WebStorageAdapter<StrategyBuilderLayout>;
  sidebarPosition?: 'left' | 'right';
}

const PANEL_WIDTH = 350;

const createWatchlistSection = (onSelectSymbol: Props['onWatchlistSelect']): SidebarSection => ({
  id: 'market',
  title: '自选列表',
  icon: StarIcon,
  order: 10,
  children: [
    {
      id: 'watchlist',
      title: '自选列表',
      content: <WatchlistFeature onSelectSymbol={onSelectSymbol} />,
      actions: <WatchlistFeatureHeaderActions />,
      order: 10,
    },
  ],
});

/** Beside the pages of the strategy section; it comes back as it was left. */
export function StrategyBuilderActivitySidebar(props: Props) {
  const { showWatchlist = true, strategyMenu, layoutStorage, sidebarPosition = 'left' } = props;
  const [layout, setLayout] = useState(() => layoutStorage?.get() ?? DEFAULT_STRATEGY_BUILDER_LAYOUT);
  const change = (parts: Partial<StrategyBuilderLayout>) => {
    const next = { ...layout, ...parts };
    setLayout(next);
    layoutStorage?.set(next);
  };
  const sections: SidebarSection[] = [];
  if (showWatchlist) sections.push(createWatchlistSection(props.onWatchlistSelect));
  if (strategyMenu) {
    sections.push({
      id: 'strategy-menu',
      title: '策略构建',
      icon: StrategyBuilderIcon,
      order: 20,
      content: (
        <StrategyMenu definitionId={strategyMenu.definitionId} onSelect={strategyMenu.onDefinitionChange} />
      ),
    });
  }
  return (
    <ActivitySidebar
      sections={sections}
      position={sidebarPosition}
      width={PANEL_WIDTH}
      activeSection={layout.activeSection}
      onActiveSectionChange={(activeSection) => change({ activeSection })}
      expandedSections={layout.expandedSections}
      onExpandedSectionsChange={(expandedSections) => change({ expandedSections })}
    />
  );
}
