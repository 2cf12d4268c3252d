import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import { WatchlistHeaderActions, WatchlistMenuItems } from './widget/WatchlistControls';
import { WatchlistWidget } from './widget/WatchlistWidget';

export default {
  Body: WatchlistWidget,
  HeaderActions: WatchlistHeaderActions,
  MoreMenuItems: WatchlistMenuItems,
} satisfies WidgetView;
