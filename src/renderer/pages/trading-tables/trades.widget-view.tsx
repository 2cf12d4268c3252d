/*
 * Pairs the trades table with its column menu as the one view object that WidgetView asks for.
 */
import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import { TradesMenuItems } from './trades/TradesMenuItems';
import { TradesWidget } from './trades/TradesWidget';

export default { Body: TradesWidget, MoreMenuItems: TradesMenuItems } satisfies WidgetView;
