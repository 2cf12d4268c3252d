/*
 * Shows two tabs, one to edit the filters in force and one to list those the user has saved. The
 * filters themselves belong to the caller; only the open tab and the state of the save dialog are
 * kept here. One useSavedFilters result serves the list, the count in the tab label and the
 * refresh after a save, so these stay in step.
 */
import { useState } from 'react';
import type { FlowFilterContent, SavedFlowFilter } from '@/http/flow/flow-contract';
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/ui/Tabs';
import { CurrentFilters, type FilterEdits } from './filters/CurrentFilters';
import { AdvancedFilterDialog } from './saved-filters/AdvancedFilterDialog';
import { SavedFilters } from './saved-filters/SavedFilters';
import { useSavedFilters } from './saved-filters/use-saved-filters';

interface Props extends FilterEdits {
  filters: FlowFilterContent;
  onApplyFilter: (filter: SavedFlowFilter) => void;
}

/** Narrows the ranking by figures, and keeps the filters that the user comes back to. */
export function RankingAdvancedFilter({ filters, onApplyFilter, ...edits }: Props) {
  // Controlled, because applying a saved filter has to change the tab from code.
  const [tab, setTab] = useState('current');
  // The dialog is mounted only while this is true, so its own state starts afresh at each opening.
  const [isSaving, setSaving] = useState(false);
  const saved = useSavedFilters();
  // Zero while there is no data, which also keeps the number out of the tab label.
  const count = saved.query.data?.length ?? 0;
  return (
    <Tabs value={tab} onValueChange={setTab} className="h-full rounded-lg border bg-card">
      <TabsList className="grid grid-cols-2 *:justify-center">
        <TabsTrigger value="current">当前过滤</TabsTrigger>
        <TabsTrigger value="saved">已保存过滤器{count > 0 && ` (${count})`}</TabsTrigger>
      </TabsList>
      <TabsContent value="current" className="p-3">
        <CurrentFilters
          {...edits}
          filters={filters}
          saveLabel={saved.isAuthenticated ? '保存过滤器' : '保存(需登录)'}
          onSave={() => setSaving(true)}
        />
      </TabsContent>
      <TabsContent value="saved" className="overflow-y-auto p-3">
        <SavedFilters
          saved={saved}
          onApply={(filter) => {
            onApplyFilter(filter);
            setTab('current');
          }}
        />
      </TabsContent>
      {isSaving && (
        <AdvancedFilterDialog
          filters={filters}
          savedCount={count}
          onClose={() => setSaving(false)}
          onSaved={() => void saved.refresh()}
        />
      )}
    </Tabs>
  );
}
