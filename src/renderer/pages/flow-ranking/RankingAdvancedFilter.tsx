import { useState } from 'react';
import type { FlowFilterContent, SavedFlowFilter } from '@/http/flow/flow-contract';
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/ui/Tabs';
import { CurrentFilters } from './filters/CurrentFilters';
import type { FilterStore } from './filters/filter-store';
import { AdvancedFilterDialog } from './saved-filters/AdvancedFilterDialog';
import { SavedFilters } from './saved-filters/SavedFilters';
import { useSavedFilters } from './saved-filters/use-saved-filters';
import { useFlowRankingSettings } from './settings';

/** Narrows the ranking by figures, and keeps the filters that the user comes back to. */
export function RankingAdvancedFilter({ filters }: { filters: FilterStore }) {
  const [tab, setTab] = useState('current');
  const [toSave, setToSave] = useState<FlowFilterContent | null>(null);
  const saved = useSavedFilters();
  const count = saved.query.data?.length ?? 0;

  function apply({ dteRange, filterValues, selectedSector }: SavedFlowFilter): void {
    const { setActiveTab, setSelectedSector } = useFlowRankingSettings.getState();
    // On the tab of the exchanges nobody would see the sector that narrows the list.
    if (selectedSector) setActiveTab('sector');
    setSelectedSector(selectedSector);
    filters.getState().replace({ dteRange, filterValues });
    setTab('current');
  }

  return (
    <Tabs value={tab} onValueChange={setTab} className="h-full rounded-lg border bg-card">
      <TabsList className="grid grid-cols-2 *:justify-center">
        <TabsTrigger value="current">当前过滤</TabsTrigger>
        <TabsTrigger value="saved">已保存过滤器{count > 0 && ` (${count})`}</TabsTrigger>
      </TabsList>
      <TabsContent value="current" className="p-3">
        <CurrentFilters
          filters={filters}
          saveLabel={saved.isAuthenticated ? '保存过滤器' : '保存(需登录)'}
          onSave={setToSave}
        />
      </TabsContent>
      <TabsContent value="saved" className="overflow-y-auto p-3">
        <SavedFilters saved={saved} onApply={apply} />
      </TabsContent>
      {toSave && (
        <AdvancedFilterDialog
          filters={toSave}
          savedCount={count}
          onClose={() => setToSave(null)}
          onSaved={() => void saved.refresh()}
        />
      )}
    </Tabs>
  );
}
