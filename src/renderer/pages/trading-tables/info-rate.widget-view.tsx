import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import { InfoRateHeaderActions } from './info-rate/InfoRateHeaderActions';
import { InfoRateMenuItems } from './info-rate/InfoRateMenuItems';
import { InfoRateWidget } from './info-rate/InfoRateWidget';

export default {
  Body: InfoRateWidget,
  HeaderActions: InfoRateHeaderActions,
  headerActionsPlacement: 'title',
  MoreMenuItems: InfoRateMenuItems,
} satisfies WidgetView;
