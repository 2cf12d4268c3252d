import type { WidgetFacts } from '../../../ground/desk/catalogue/widget-facts';

export default {
  type: 'testQuotes',
  order: 101,
  label: '测试报价',
  description: '各品种的实时报价，供开发时检验工作区',
  categories: ['market'],
  icon: 'watchlist',
  preview: 'watchlist-preview',
  requiresTradingSession: true,
  defaultSize: { w: 6, h: 8 },
  minSize: { w: 4, h: 4 },
  instrumentLink: { role: 'bidirectional' },
  forDevelopment: true,
} satisfies WidgetFacts;
