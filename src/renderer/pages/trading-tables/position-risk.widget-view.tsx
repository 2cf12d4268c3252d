import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import {
  PositionRiskEndHeaderActions,
  PositionRiskViewModeHeaderActions,
} from './risk/PositionRiskHeaderActions';
import { PositionRiskMenuItems } from './risk/PositionRiskMenuItems';
import { PositionRiskWidget } from './risk/PositionRiskWidget';

export default {
  Body: PositionRiskWidget,
  HeaderActions: PositionRiskViewModeHeaderActions,
  headerActionsPlacement: 'center',
  HeaderEndActions: PositionRiskEndHeaderActions,
  MoreMenuItems: PositionRiskMenuItems,
} satisfies WidgetView;
