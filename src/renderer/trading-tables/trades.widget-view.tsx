import type { WidgetView } from '@/renderer/workspace/catalogue/widget-view';
import { TradesMenuItems } from './trades/TradesMenuItems';
import { TradesWidget } from './trades/TradesWidget';

export default { Body: TradesWidget, MoreMenuItems: TradesMenuItems } satisfies WidgetView;
