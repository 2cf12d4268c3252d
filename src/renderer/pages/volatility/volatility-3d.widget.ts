/*
 * Describes the 3D surface widget to the desk's catalogue as plain data, with a larger minimum
 * size than the 2D overview has.
 */
import type { WidgetFacts } from '@/renderer/ground/desk/catalogue/widget-facts';

export default {
  type: 'volatility3d',
  order: 15,
  label: '波动率 3D',
  description: '3D 波动率曲面',
  categories: ['analysis'],
  icon: 'chart',
  preview: 'volatility-analysis-preview',
  requiresTradingSession: false,
  defaultSize: { w: 12, h: 16 },
  minSize: { w: 8, h: 10 },
  instrumentLink: { role: 'bidirectional', needsNoContract: true },
} satisfies WidgetFacts;
