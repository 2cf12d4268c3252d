import { X } from 'lucide-react';
import { useState } from 'react';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogTitle } from '@/ui/Dialog';
import { AddWidgetPopover } from '../add-panel/AddWidgetPopover';
import { useAddWidgetPanel } from '../add-panel/use-add-widget-panel';
import { OpenAddWidgetPanelContext } from '../frame/open-add-widget-panel';
import { DiscardChangesDialog } from './DiscardChangesDialog';
import { TemplateEditorCanvas } from './TemplateEditorCanvas';
import { useSaveTemplate } from './use-save-template';
import { useTemplateEditor } from './use-template-editor';
import { useWayBack } from './use-way-back';

interface Props {
  templateId: string;
  onClose: () => void;
}

/** A desk of its own for the widgets of one template. */
export function TemplateEditorDialog({ templateId, onClose }: Props) {
  const { editing, error, retry } = useTemplateEditor(templateId);
  const panel = useAddWidgetPanel();
  const [isAsking, setAsking] = useState(false);
  const { save, isSaving, hasChanges } = useSaveTemplate(editing, onClose);

  const asksFirst = () => {
    const isUnsaved = hasChanges();
    if (isUnsaved) setAsking(true);
    return isUnsaved;
  };
  const requestClose = () => {
    if (!asksFirst()) onClose();
  };
  useWayBack(asksFirst);
  return (
    <OpenAddWidgetPanelContext value={panel.open}>
      <Dialog open onOpenChange={requestClose}>
        <DialogContent
          showCloseButton={false}
          data-ends-with-page=""
          aria-describedby={undefined}
          className="top-[7.5%] left-[7.5%] flex h-[85%] max-h-none w-[85%] max-w-none translate-none animate-none! flex-col gap-0 overflow-hidden p-0"
          onPointerDownOutside={(event) => {
            // A notice that lies over the editor is not outside of it.
            const { target } = event.detail.originalEvent;
            if (target instanceof Element && target.closest('[data-sonner-toaster]')) event.preventDefault();
          }}
        >
          <header className="flex h-10 shrink-0 items-center gap-2 border-b pr-2 pl-3">
            <DialogTitle className="mr-auto truncate">编辑模板</DialogTitle>
            {editing && <AddWidgetPopover panel={panel} />}
            <Button size="xs" disabled={!editing || isSaving} onClick={save}>
              {isSaving ? '保存中…' : '保存模板'}
            </Button>
            <Button variant="ghost" size="icon-xs" aria-label="关闭编辑器" onClick={requestClose}>
              <X />
            </Button>
          </header>
          {editing && <TemplateEditorCanvas panel={panel} />}
          {!editing &&
            (error ? (
              <LoadFailed title="模板加载失败" error={error} onRetry={retry} />
            ) : (
              <Loading size="lg" />
            ))}
          <DiscardChangesDialog open={isAsking} onStay={() => setAsking(false)} onDiscard={onClose} />
        </DialogContent>
      </Dialog>
    </OpenAddWidgetPanelContext>
  );
}
