import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'chart',
  order: 1,
  label: 'Kline 图表',
  description: 'K线 / 分时图 / 可下单',
  categories: ['market'],
  icon: 'chart',
  preview: 'kline-chart-preview',
  requiresTradingSession: true,
  defaultSize: { w: 8, h: 8 },
  minSize: { w: 6, h: 8 },
  defaultConfig: { showAtmv: true },
  instrumentLink: { role: 'bidirectional' },
} satisfies WidgetFacts;
