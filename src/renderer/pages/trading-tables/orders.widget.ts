/*
 * Describes the orders widget as plain data; the sole import is a type, so no component is loaded
 * with it.
 */
import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'orders',
  order: 6,
  label: '订单',
  description: '当前委托订单',
  categories: ['trading'],
  icon: 'orders',
  preview: 'orders-previews',
  requiresTradingSession: true,
  defaultSize: { w: 7, h: 6 },
  minSize: { w: 5, h: 4 },
  instrumentLink: { role: 'emit-instrument' },
} satisfies WidgetFacts;
