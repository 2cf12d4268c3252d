/*
 * Gives the desk catalogue the components that draw the orders widget and its menu.
 */
import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import { OrdersMenuItems } from './orders/OrdersMenuItems';
import { OrdersWidget } from './orders/OrdersWidget';

export default { Body: OrdersWidget, MoreMenuItems: OrdersMenuItems } satisfies WidgetView;
