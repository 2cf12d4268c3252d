/*
 * Binds the watchlist's body, header actions and menu items into the view that the desk's
 * catalogue expects.
 */
import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import { WatchlistHeaderActions, WatchlistMenuItems } from './WatchlistControls';
import { WatchlistWidget } from './WatchlistWidget';

export default {
  Body: WatchlistWidget,
  HeaderActions: WatchlistHeaderActions,
  MoreMenuItems: WatchlistMenuItems,
} satisfies WidgetView;
