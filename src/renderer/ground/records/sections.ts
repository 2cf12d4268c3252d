import { Boxes, ChartCandlestick, Radar, Server } from 'lucide-react';
import { GexIcon, StrategyBuilderIcon, VolatilityIcon } from '../icons/feature-icons';

/**
 * The entries of the sidebar that hold several pages. A page names its section; `order` is the place among all
 * entries, and `path` an address of the section's own, which leads on to the page that opens it.
 */
export const SECTIONS = {
  'light-chart': { order: 2, label: '行情', icon: ChartCandlestick },
  volatility: { order: 3, label: '波动率', icon: VolatilityIcon, path: '/volatility' },
  strategy: { order: 4, label: '策略', icon: StrategyBuilderIcon },
  future: { order: 5, label: '期货', icon: Boxes, path: '/future' },
  flow: { order: 6, label: '异动', icon: Radar, path: '/flow' },
  gex: { order: 7, label: 'GEX', icon: GexIcon, path: '/gex' },
  'public-api': { order: 8, label: 'API', icon: Server },
} as const;

export type SectionId = keyof typeof SECTIONS;
