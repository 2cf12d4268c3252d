import { CircleQuestionMarkIcon } from 'lucide-react';
import { useMemo } from 'react';
import { ColumnToggler } from '@/components/column-config/ColumnToggler';
import type { ColumnConfigEntry } from '@/components/column-config/column-list';
import { TableChartViewTabs } from '@/components/navigation/TableChartViewTabs';
import {
  getDefaultOptionChainColumnConfig,
  type OptionChainColumnConfig,
  toCallMirroredOptionChainColumnConfig,
  toPutMirroredOptionChainColumnConfig,
} from '@/shared-core/quotes/option-chain-columns';
import { Tooltip, TooltipContent, TooltipProvider, TooltipTrigger } from '@/ui/Tooltip';
import { useViewModeStore } from '../chain/chain-view-mode';
import { useChartSettings } from '../page-contract';

export function TabOptionAction() {
  const { viewMode, setViewMode } = useViewModeStore();
  return <TableChartViewTabs viewMode={viewMode} onChange={setViewMode} />;
}

const GUIDE = [
  '点击买价卖出，点击卖价买入；再次点击同一价格取消选择。',
  '可连续选择多个合约组成策略，委托面板随选择更新。',
  '点击标的行的买价或卖价，将期货加入策略。',
  '右键点击买价或卖价，查看该期权的分时走势。',
  '拖动底部滑块左右移动各列；点击 Strike 切换行权价排序。',
];

export const TabOptionGuide = () => (
  <TooltipProvider delayDuration={0}>
    <Tooltip>
      <TooltipTrigger className="inline-flex h-6 items-center gap-1 rounded-full border border-(--zent-option-guide-border) bg-(--zent-option-guide-bg) px-2 text-2xs text-(--zent-option-guide-fg)">
        <CircleQuestionMarkIcon aria-hidden="true" className="size-3.5" />
        <span className="whitespace-nowrap @max-[36rem]/titlebar:sr-only">操作说明</span>
      </TooltipTrigger>
      <TooltipContent side="bottom" align="end" sideOffset={10} className="w-70 p-3">
        <p className="mb-2 font-semibold">T型报价操作</p>
        <ol className="grid gap-1.5">
          {GUIDE.map((text, index) => (
            <li key={text} className="flex gap-2">
              <span
                aria-hidden="true"
                className="grid size-4 shrink-0 place-items-center rounded-full bg-(--zent-option-guide-bg) text-2xs text-(--zent-option-guide-fg)"
              >
                {index + 1}
              </span>
              {text}
            </li>
          ))}
        </ol>
      </TooltipContent>
    </Tooltip>
  </TooltipProvider>
);

/** The columns from the strike outward, as the editor lists them. */
const toEntries = (config: readonly OptionChainColumnConfig[]): ColumnConfigEntry[] =>
  toPutMirroredOptionChainColumnConfig(config).map(({ label, ...column }) => ({ ...column, title: label }));

const fromEntries = (entries: readonly ColumnConfigEntry[]): OptionChainColumnConfig[] =>
  toCallMirroredOptionChainColumnConfig(
    entries.map(({ key, title, visible, order }) => ({ key, label: title, visible, order })),
  );

/** A smile has no columns. */
export function TabOptionColumns() {
  const isTable = useViewModeStore((state) => state.viewMode === 'table');
  const config = useChartSettings((state) => state.optionChainColumnConfig);
  const save = useChartSettings((state) => state.setOptionChainColumnConfig);
  const entries = useMemo(() => toEntries(config), [config]);
  if (!isTable) return null;
  return (
    <ColumnToggler
      keepsOne
      triggerVariant="outline"
      hint={
        <>
          拖拽调整列顺序或显隐，点击“<b>保存</b>”应用。
        </>
      }
      columns={entries}
      onSave={(next) => save(fromEntries(next))}
      getDefaultColumns={() => toEntries(getDefaultOptionChainColumnConfig())}
    />
  );
}
