import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import { KlineChartHeaderActions } from './widget/KlineChartHeaderActions';
import { KlineChartWidget } from './widget/KlineChartWidget';

export default {
  Body: KlineChartWidget,
  HeaderActions: KlineChartHeaderActions,
} satisfies WidgetView;
