import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import { AdvancedChartWidget } from './AdvancedChartWidget';

export default { Body: AdvancedChartWidget } satisfies WidgetView;
