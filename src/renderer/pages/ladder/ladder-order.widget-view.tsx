/*
 * Hands the ladder component to the desk's catalogue as a widget's body.
 */
import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import { LadderOrderWidget } from './LadderOrderWidget';

export default { Body: LadderOrderWidget } satisfies WidgetView;
