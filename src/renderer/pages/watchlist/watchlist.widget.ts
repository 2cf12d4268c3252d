/*
 * Describes the watchlist widget to the catalogue; its default height is already the minimum, so
 * only its width can shrink.
 */
import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'watchlist',
  order: 14,
  label: '自选列表',
  description: '实时行情监控',
  categories: ['market', 'trading'],
  icon: 'watchlist',
  preview: 'watchlist-preview',
  requiresTradingSession: true,
  defaultSize: { w: 5, h: 8 },
  minSize: { w: 4, h: 8 },
  instrumentLink: { role: 'emit-product' },
} satisfies WidgetFacts;
