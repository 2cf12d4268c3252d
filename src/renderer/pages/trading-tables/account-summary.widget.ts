import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'accountSummary',
  order: 8,
  label: '账户摘要',
  description: '交易账户资金概览',
  categories: ['trading'],
  icon: 'accountSummary',
  preview: 'account-summary-preview',
  requiresTradingSession: true,
  defaultSize: { w: 5, h: 8 },
  minSize: { w: 4, h: 6 },
  instrumentLink: { role: 'none' },
} satisfies WidgetFacts;
