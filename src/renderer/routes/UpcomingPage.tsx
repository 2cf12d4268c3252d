import { ChartSpline, GraduationCap, Hourglass, LayoutDashboard, LayoutTemplate, Scale } from 'lucide-react';
import { TradingAccountStatus } from '../trading/TradingAccountStatus';
import { TARVIK_PATHS, type TarvikPath } from './paths';
import { type PageIcon, PRODUCT_PAGES } from './product-pages';

interface PageSummary {
  label: string;
  description: string;
  icon: PageIcon;
}

/** Pages that no menu lists. */
const UNLISTED: Partial<Record<TarvikPath, PageSummary>> = {
  [TARVIK_PATHS.market]: {
    label: '市场',
    description: '全市场期货与期权品种的行情、涨跌与波动率概览',
    icon: PRODUCT_PAGES[0]!.icon,
  },
  [TARVIK_PATHS.workspace]: {
    label: '工作区',
    description: '自由组合行情、下单、持仓与分析组件的交易桌面',
    icon: LayoutDashboard,
  },
  [TARVIK_PATHS.workspaceTemplate]: {
    label: '工作区模板',
    description: '编辑与保存工作区的布局模板',
    icon: LayoutTemplate,
  },
  [TARVIK_PATHS.futureAnalysis]: {
    label: '期货分析',
    description: '单个期货品种的走势、持仓与期限结构',
    icon: ChartSpline,
  },
  [TARVIK_PATHS.gexDevlens]: {
    label: '定价偏离',
    description: '期权市场价格与理论价格的偏离',
    icon: Scale,
  },
  [TARVIK_PATHS.gexOptionTimeValue]: {
    label: '期权时间价值',
    description: '各行权价与到期月的时间价值比较',
    icon: Hourglass,
  },
  [TARVIK_PATHS.teaching]: { label: '教程', description: '产品功能的使用教程', icon: GraduationCap },
};

const LISTED: readonly (PageSummary & { path: TarvikPath })[] = PRODUCT_PAGES.flatMap(
  (page) => page.children ?? [],
);

/** Stands in for a page that is not there yet, and says so. */
export function UpcomingPage({ path }: { path: TarvikPath }) {
  const page = LISTED.find((listed) => listed.path === path) ?? UNLISTED[path];
  if (!page) return null;
  const Icon = page.icon;
  return (
    <main className="flex h-full items-center justify-center p-6">
      <div className="flex w-96 flex-col items-center rounded-md border border-border bg-card px-8 py-9 text-center">
        <span className="mb-4 flex size-14 items-center justify-center rounded-xl bg-primary-soft text-primary-ink">
          <Icon size={26} />
        </span>
        <h1 className="text-lg font-semibold">{page.label}</h1>
        <p className="mt-1 text-sm text-muted-foreground">{page.description}</p>
        <p className="mt-6 w-full border-t border-line pt-4 text-xs text-muted-foreground">
          <span className="mr-2 rounded-sm bg-secondary px-1.5 py-0.5 font-semibold text-secondary-foreground">
            尚未开放
          </span>
          此页面还在开发中
        </p>
        {path === TARVIK_PATHS.workspace && (
          <div className="mt-4 w-full border-t border-line pt-4">
            <TradingAccountStatus />
          </div>
        )}
      </div>
    </main>
  );
}
