import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'infoRate',
  order: 11,
  label: '委托次数监控',
  description: '委托/撤单/成交次数统计及 OTR 监控',
  categories: ['trading'],
  icon: 'infoRate',
  preview: 'info-rate-preview',
  requiresTradingSession: true,
  defaultSize: { w: 7, h: 6 },
  minSize: { w: 5, h: 4 },
  instrumentLink: { role: 'none' },
} satisfies WidgetFacts;
