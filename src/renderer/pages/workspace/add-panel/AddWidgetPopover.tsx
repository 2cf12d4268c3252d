import { Plus } from 'lucide-react';
import { useState } from 'react';
import { toast } from '@/components/toast/toast';
import { Button } from '@/ui/Button';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { isTextEntryTarget } from '@/ui/text-entry';
import type { WidgetCategory } from '../../../ground/desk/catalogue/widget-facts';
import { getActiveTab } from '../../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { useCtpTradingSessionView } from '../../../shared/trading/provider/hooks';
import type { AddWidgetPanel } from './use-add-widget-panel';
import { WidgetCatalogue } from './WidgetCatalogue';

/** The button "添加组件" and the catalogue behind it. */
export function AddWidgetPopover({ panel }: { panel: AddWidgetPanel }) {
  const { phase } = useCtpTradingSessionView();
  const hasTab = useWorkspaceStore((state) => getActiveTab(state) !== undefined);
  const [category, setCategory] = useState<WidgetCategory>('analysis');

  const choose = (type: string) => {
    if (phase !== 'ready') {
      toast.warning('请先登录交易账号', { description: '登录交易账号后才能添加组件' });
    } else if (!panel.add(type).ok) {
      toast.warning('添加组件失败', { description: '画布空间不足' });
    }
  };
  return (
    <Popover open={panel.isOpen} onOpenChange={panel.requestOpen}>
      <PopoverTrigger asChild>
        <Button variant="outline" size="xs" className="rounded-full" disabled={!hasTab}>
          <Plus />
          添加组件
        </Button>
      </PopoverTrigger>
      <PopoverContent
        align="end"
        sideOffset={8}
        aria-label="添加组件"
        className="flex max-h-[min(34rem,var(--room-height))] w-96 flex-col gap-2 p-2"
        // On an empty tab the panel opens by itself, perhaps while the tab is being given its name.
        onOpenAutoFocus={(event) => {
          if (isTextEntryTarget(document.activeElement)) event.preventDefault();
        }}
        // A new widget may take the focus; that is no wish to close the panel.
        onFocusOutside={(event) => event.preventDefault()}
        // A dialog below the panel would keep it from scrolling.
        onWheel={(event) => event.stopPropagation()}
      >
        <WidgetCatalogue
          category={category}
          onCategoryChange={setCategory}
          onChoose={choose}
          onPoint={panel.setPreviewType}
        />
      </PopoverContent>
    </Popover>
  );
}
