import { ArrowLeft } from 'lucide-react';
import { toast } from '@/components/toast/toast';
import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import { Button } from '@/ui/Button';
import { useNavigation } from '../../ground/navigation/navigation';
import { withoutHiddenOrderTerms } from './saving/hidden-order-terms';
import { useWorkspaceLayouts } from './saving/use-workspace-layouts';
import { hasRoomForTab } from './tab-bar/tab-limit';
import { MyTemplatesSection } from './template/MyTemplatesSection';
import { PresetTemplatesSection } from './template/PresetTemplatesSection';
import { findExcess } from './template/widget-limit';
import workspace from './workspace.page';

/** New tabs from ready-made desks and from one's own. */
export default function WorkspaceTemplatePage() {
  const { push } = useNavigation();
  const { createTab, createTabFromPreset, isCreatingTab, loaded } = useWorkspaceLayouts();
  const canOpen = loaded && !isCreatingTab;

  async function openTab(create: () => Promise<string | null>): Promise<void> {
    if (hasRoomForTab() && (await create()) !== null) push(workspace.path);
  }
  function openTemplate(template: TemplateRecord): void {
    const { name, widgets } = template;
    const refusal = findExcess(template);
    if (refusal) toast.error(refusal);
    else void openTab(() => createTab({ name, widgets: [...withoutHiddenOrderTerms(widgets)] }));
  }
  return (
    <main className="flex h-full flex-col">
      <header className="flex shrink-0 items-center gap-3 border-b bg-card px-4 py-3">
        <Button variant="ghost" size="icon-sm" aria-label="返回工作区" onClick={() => push(workspace.path)}>
          <ArrowLeft />
        </Button>
        <div>
          <h1 className="text-lg font-semibold">创建工作区</h1>
          <p className="text-muted-foreground">选择一个模板创建工作区，创建后可继续增删组件和调整布局</p>
        </div>
      </header>
      <div className="min-h-0 flex-1 space-y-8 overflow-y-auto p-4">
        <MyTemplatesSection disabled={!canOpen} onChoose={openTemplate} />
        <PresetTemplatesSection
          disabled={!canOpen}
          onChoose={(preset) => void openTab(() => createTabFromPreset(preset))}
        />
      </div>
    </main>
  );
}
