import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'volatilityOptionChain',
  order: 12,
  label: '实时波动率',
  description: '实时期权链波动率与策略下单',
  categories: ['market', 'analysis'],
  icon: 'chart',
  preview: 'volatility-2d-preview',
  requiresTradingSession: false,
  defaultSize: { w: 12, h: 18 },
  minSize: { w: 6, h: 6 },
  defaultConfig: { viewMode: 'chart', sortDirection: 'asc' },
  instrumentLink: { role: 'receive-product' },
} satisfies WidgetFacts;
