import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import { LadderOrderWidget } from '../ladder/LadderOrderWidget';

export default { Body: LadderOrderWidget } satisfies WidgetView;
