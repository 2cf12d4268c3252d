import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import { PositionsMenuItems } from './positions/PositionsMenuItems';
import { PositionsWidget } from './positions/PositionsWidget';

export default { Body: PositionsWidget, MoreMenuItems: PositionsMenuItems } satisfies WidgetView;
