import {
  ArrowDownWideNarrow,
  BaggageClaim,
  Binoculars,
  BookOpen,
  Boxes,
  ChartCandlestick,
  ChartLine,
  ChartNoAxesColumnIncreasing,
  Grid3x3,
  KeyRound,
  LayoutGrid,
  ListOrdered,
  Radar,
  Server,
  Shapes,
  Sparkles,
} from 'lucide-react';
import type { ComponentType } from 'react';
import { FlowIcon, GexIcon, StrategyBuilderIcon, VolatilityIcon } from '@/components/icons/feature-icons';
import { isPathWithin, TARVIK_PATHS, type TarvikPath } from './paths';

export type PageIcon = ComponentType<{ size?: number; className?: string }>;

export interface ProductSubPage {
  id: string;
  label: string;
  description: string;
  path: TarvikPath;
  icon: PageIcon;
}

export interface ProductPage {
  id: string;
  label: string;
  path: TarvikPath;
  icon: PageIcon;
  children?: readonly ProductSubPage[];
}

/** The product pages in the order of the sidebar; the global search offers the same ones. */
export const PRODUCT_PAGES: readonly ProductPage[] = [
  { id: 'market', label: '市场', path: TARVIK_PATHS.market, icon: LayoutGrid },
  {
    id: 'light-chart',
    label: '行情',
    path: TARVIK_PATHS.lightChart,
    icon: ChartCandlestick,
    children: [
      {
        id: 'light-chart',
        label: '轻量版',
        description: '简洁高效，查看行情与期权数据',
        path: TARVIK_PATHS.lightChart,
        icon: ChartLine,
      },
      {
        id: 'advanced-chart',
        label: '高级版',
        description: 'TradingView 高级图表与技术分析',
        path: TARVIK_PATHS.advancedChart,
        icon: ChartNoAxesColumnIncreasing,
      },
    ],
  },
  {
    id: 'volatility',
    label: '波动率',
    path: TARVIK_PATHS.volatility,
    icon: VolatilityIcon,
    children: [
      {
        id: 'volatility-analysis',
        label: '波动率曲面',
        description: '波动率曲面分析工具',
        path: TARVIK_PATHS.volatilityAnalysis,
        icon: VolatilityIcon,
      },
      {
        id: 'volatility-cloud',
        label: '波动率云图',
        description: '专业级波动率云图分析工具',
        path: TARVIK_PATHS.volatilityCloud,
        icon: Grid3x3,
      },
      {
        id: 'volatility-overview',
        label: '曲面总览',
        description: '波动率曲面全市场总览',
        path: TARVIK_PATHS.volatilityOverview,
        icon: Shapes,
      },
      {
        id: 'volatility-term-structure',
        label: '期限结构总览',
        description: '波动率期限结构全市场总览',
        path: TARVIK_PATHS.volatilityTermStructure,
        icon: ChartLine,
      },
    ],
  },
  {
    id: 'strategy',
    label: '策略',
    path: TARVIK_PATHS.strategyBuilder,
    icon: StrategyBuilderIcon,
    children: [
      {
        id: 'strategy-builder',
        label: '策略构建',
        description: '期权策略构建与历史复盘',
        path: TARVIK_PATHS.strategyBuilder,
        icon: StrategyBuilderIcon,
      },
      {
        id: 'strategy-optimizer',
        label: '策略优选',
        description: '按收益与胜率筛选优选策略',
        path: TARVIK_PATHS.strategyOptimizer,
        icon: Sparkles,
      },
    ],
  },
  {
    id: 'future',
    label: '期货',
    path: TARVIK_PATHS.future,
    icon: Boxes,
    children: [
      {
        id: 'future-term-structure',
        label: '期限结构总览',
        description: '期货期限结构全市场总览',
        path: TARVIK_PATHS.futureTermStructure,
        icon: ChartLine,
      },
      {
        id: 'future-warehouse-receipt',
        label: '仓单总览',
        description: '期货仓单全市场总览',
        path: TARVIK_PATHS.futureWarehouseReceipt,
        icon: BaggageClaim,
      },
      {
        id: 'future-position-ranking',
        label: '席位持仓排名',
        description: '席位持仓数据页面',
        path: TARVIK_PATHS.futurePositionRanking,
        icon: ArrowDownWideNarrow,
      },
      {
        id: 'gex-oi-panorama',
        label: '价仓四象限',
        description: '比较价格涨跌、持仓增减和持仓名义金额',
        path: TARVIK_PATHS.gexOiPanorama,
        icon: Radar,
      },
      {
        id: 'gex-spreads',
        label: '期货价差历史',
        description: '比较同品种跨月、跨品种同月价差及历史同期位置',
        path: TARVIK_PATHS.gexSpreads,
        icon: Binoculars,
      },
    ],
  },
  {
    id: 'flow',
    label: '异动',
    path: TARVIK_PATHS.flow,
    icon: Radar,
    children: [
      {
        id: 'flow-ranking',
        label: '期权排名',
        description: '大单期权排名，用于观察市场结构变化',
        path: TARVIK_PATHS.flowRanking,
        icon: ListOrdered,
      },
      {
        id: 'option-flow',
        label: '实时异动',
        description: '异动数据监控，用于观察市场动态变化',
        path: TARVIK_PATHS.optionFlow,
        icon: FlowIcon,
      },
    ],
  },
  {
    id: 'gex',
    label: 'GEX',
    path: TARVIK_PATHS.gex,
    icon: GexIcon,
    children: [
      {
        id: 'gex-lens',
        label: 'GEX 透镜',
        description: '结合价格走势，查看估算的 Call墙、Put墙、Gamma 翻转及变化',
        path: TARVIK_PATHS.gexLens,
        icon: GexIcon,
      },
    ],
  },
  {
    id: 'public-api',
    label: 'API',
    path: TARVIK_PATHS.publicApi,
    icon: Server,
    children: [
      {
        id: 'public-api-overview',
        label: '总览',
        description: 'Public API 能力介绍与接入入口',
        path: TARVIK_PATHS.publicApi,
        icon: LayoutGrid,
      },
      {
        id: 'public-api-docs',
        label: '文档',
        description: 'REST / MQTT / MCP 接口文档与在线调试',
        path: TARVIK_PATHS.publicApiDocs,
        icon: BookOpen,
      },
      {
        id: 'public-api-console',
        label: '控制台',
        description: 'API Key、用量与调用明细',
        path: TARVIK_PATHS.publicApiConsole,
        icon: KeyRound,
      },
    ],
  },
];

/** Of the sub-pages that `pathname` equals or continues, the path of the one with the longest. */
export function findBestMatchingChildPath(
  children: readonly ProductSubPage[] | undefined,
  pathname: string,
): TarvikPath | undefined {
  return children
    ?.map((child) => child.path)
    .filter((path) => isPathWithin(pathname, path))
    .sort((one, other) => other.length - one.length)[0];
}

/**
 * The entry whose page is shown. Sub-pages decide first, since two pages below "/gex" are listed under the
 * futures; only then does an entry's own path claim what lies below it.
 */
export function findProductPage(pathname: string): ProductPage | undefined {
  const listing = PRODUCT_PAGES.map((page) => ({
    page,
    length: findBestMatchingChildPath(page.children, pathname)?.length ?? 0,
  })).sort((one, other) => other.length - one.length)[0];
  if (listing && listing.length > 0) return listing.page;
  return PRODUCT_PAGES.find((page) => isPathWithin(pathname, page.path));
}
