/*
 * Offers the ladder order widget to the workspace as a view.
 */
import type { WidgetView } from '@/renderer/workspace/catalogue/widget-view';
import { LadderOrderWidget } from './ladder/LadderOrderWidget';

export default { Body: LadderOrderWidget } satisfies WidgetView;
