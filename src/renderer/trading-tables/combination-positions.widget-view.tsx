import type { WidgetView } from '@/renderer/workspace/catalogue/widget-view';
import { CombinationPositionsWidget } from './combinations/CombinationPositionsWidget';

export default { Body: CombinationPositionsWidget } satisfies WidgetView;
