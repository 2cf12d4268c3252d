import { useQuery } from '@tanstack/react-query';
import { Import } from 'lucide-react';
import { useState } from 'react';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { toast } from '@/components/toast/toast';
import { tarvikTemplateQueries } from '@/http/workspace/template-queries';
import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import { useLifetime } from '@/ui/use-lifetime';
import { readStoredWidgets } from '../../../ground/desk/tabs/stored-widgets';
import { useAuthStore } from '../../../ground/session/auth-store';
import { DeleteTemplateDialog } from './DeleteTemplateDialog';
import { ImportTemplateDialog } from './ImportTemplateDialog';
import { TemplateCard, TemplateCards } from './TemplateCard';
import { TemplateEditorDialog } from './TemplateEditorDialog';
import { TemplateHelp } from './TemplateHelp';
import { TemplateMenu } from './TemplateMenu';
import { findExcess } from './widget-limit';

interface Props {
  onChoose: (template: TemplateRecord) => void;
  disabled: boolean;
}

/** What the user has kept of his desks, or taken over from others. */
export function MyTemplatesSection({ onChoose, disabled }: Props) {
  const userId = useAuthStore(({ user }) => String(user?.id ?? ''));
  const { data: templates = [], error, refetch } = useQuery(tarvikTemplateQueries.templates(userId));
  const [editedId, setEditedId] = useState<string | null>(null);
  const [toDelete, setToDelete] = useState<TemplateRecord | null>(null);
  const [isImporting, setImporting] = useState(false);
  const signal = useLifetime();
  const edit = (template: TemplateRecord) => {
    const refusal = findExcess(template);
    if (refusal) toast.error(refusal);
    else setEditedId(template.id);
  };
  return (
    <section aria-label="我的模板" className="grid gap-3">
      <div className="flex items-center gap-2">
        <h2 className="text-base font-semibold">我的模板</h2>
        <TemplateHelp />
      </div>
      {error && templates.length > 0 && (
        <RetryNotice onRetry={refetch} className="m-0">
          模板刷新失败，仍按上次的模板显示
        </RetryNotice>
      )}
      {error && templates.length === 0 && <LoadFailed title="模板加载失败" error={error} onRetry={refetch} />}
      <TemplateCards>
        {templates.map((template) => (
          <TemplateCard
            key={template.id}
            name={template.name}
            widgets={readStoredWidgets(template.widgets)}
            disabled={disabled}
            onChoose={() => onChoose(template)}
            menu={
              <TemplateMenu
                template={template}
                onEdit={() => edit(template)}
                onDelete={() => setToDelete(template)}
              />
            }
          />
        ))}
        <li>
          <button
            type="button"
            className="flex aspect-video w-full flex-col items-center justify-center gap-2 rounded-lg border border-dashed text-muted-foreground transition-colors hover:border-primary hover:text-foreground"
            onClick={() => setImporting(true)}
          >
            <Import className="size-5" />
            导入他人分享模板
          </button>
        </li>
      </TemplateCards>
      {isImporting && <ImportTemplateDialog signal={signal} onClose={() => setImporting(false)} />}
      <DeleteTemplateDialog template={toDelete} onClose={() => setToDelete(null)} />
      {editedId && <TemplateEditorDialog templateId={editedId} onClose={() => setEditedId(null)} />}
    </section>
  );
}
