import { PlusIcon } from 'lucide-react';
import { WidgetColumnMenuItems } from '@/components/column-config/WidgetColumnMenuItems';
import { Button } from '@/ui/Button';
import type { WidgetControlProps } from '../../ground/desk/catalogue/widget-view';
import { WatchlistProductSelector } from '../../shared/watchlist/WatchlistProductSelector';
import {
  WATCHLIST_CUSTOMIZE_COLUMN_ITEMS,
  WATCHLIST_FIXED_LEFT_COLUMN_ID,
  WATCHLIST_FIXED_RIGHT_COLUMN_ID,
  watchlistColumnHelpers,
} from './columns';

export const WatchlistHeaderActions = ({ widgetId }: Pick<WidgetControlProps, 'widgetId'>) => (
  <WatchlistProductSelector key={widgetId}>
    <Button variant="ghost" size="icon-mini" title="添加品种" aria-label="添加品种">
      <PlusIcon />
    </Button>
  </WatchlistProductSelector>
);

export const WatchlistMenuItems = ({
  config,
  onConfigChange,
}: Pick<WidgetControlProps, 'config' | 'onConfigChange'>) => (
  <WidgetColumnMenuItems
    items={WATCHLIST_CUSTOMIZE_COLUMN_ITEMS}
    fixedLeftId={WATCHLIST_FIXED_LEFT_COLUMN_ID}
    fixedRightId={WATCHLIST_FIXED_RIGHT_COLUMN_ID}
    columnOrder={watchlistColumnHelpers.getColumnOrder(config)}
    hiddenColumnIds={watchlistColumnHelpers.getHiddenColumnIds(config)}
    config={config}
    onConfigChange={onConfigChange}
  />
);
