import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import { CombinationPositionsWidget } from './combinations/CombinationPositionsWidget';

export default { Body: CombinationPositionsWidget } satisfies WidgetView;
