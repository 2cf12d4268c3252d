/*
 * Joins the parts of the page. The product catalogue feeds the filters, the filters feed the
 * controller, and the controller hands its two lists, its scroll state and its refresh handler to
 * the table and the floating buttons. Filter settings and column arrangement come from hooks of
 * their own and go down as props together with the functions that save them. The body switches
 * between failure, loading and table; once there are alerts, a failed update leaves the table in
 * place and puts a notice above it.
 */
import { useMemo } from 'react';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { formatTime } from '@/shared-core/clock';
import { usePanelBeside } from '../../shared/market-parts/filters/use-panel-beside';
import { useProductProfilesQuery } from '../../shared/products/product-runtime';
import { LOAD_FAILURE } from './alerts/use-option-flow-data';
import { isFilteredByUser } from './filters/filter-draft';
import { OptionFlowFilterPanel } from './filters/OptionFlowFilterPanel';
import { useOptionFlowSettings } from './filters/settings';
import { FlowFilterBar } from './page/FlowFilterBar';
import { MarketClosedMark } from './page/MarketClosedMark';
import { OptionFlowFloatingActions } from './page/OptionFlowFloatingActions';
import { OptionFlowToolbar } from './page/OptionFlowToolbar';
import { useOpenOption } from './page/use-open-option';
import { useOptionFlowController } from './page/use-option-flow-controller';
import { useOptionFlowFilters } from './page/use-option-flow-filters';
import { WatchlistNotice } from './page/WatchlistNotice';
import { useOptionFlowColumnSettings } from './table/column-settings';
import { OptionFlowTable } from './table/OptionFlowTable';

/** Unusual option trades of the whole market, as they happen. */
export default function OptionFlowTarvikPage() {
  const catalogue = useProductProfilesQuery();
  // The memo keeps one and the same empty array while there is no data. A fresh array at each
  // render would give the alert filter, the columns and the click handler a new dependency each
  // time.
  const profiles = useMemo(() => catalogue.data ?? [], [catalogue.data]);
  const { filterSettings, updateFilterSettings } = useOptionFlowSettings();
  const filters = useOptionFlowFilters(profiles);
  const flow = useOptionFlowController(filters);
  const { handleOptionClick, dialog } = useOpenOption(profiles);
  const { columnConfig, saveColumnConfig } = useOptionFlowColumnSettings();
  const [isFilterVisible, setIsFilterVisible] = usePanelBeside();

  // Counted before filtering: if the filters hide all of 20 alerts, the table still appears with
  // its own empty text, not the loading or failure view.
  const hasNone = flow.sourceData.length === 0;
  const content = () => {
    // Without the catalogue no choice of products can be kept.
    if ((catalogue.isError && !catalogue.data) || (hasNone && flow.error)) {
      // One click asks again for whatever is lacking: the catalogue if it has no data, the alerts
      // if they have an error, or both.
      const retry = () => {
        if (!catalogue.data) void catalogue.refetch();
        if (flow.error) void flow.reload();
      };
      return <LoadFailed title={LOAD_FAILURE} onRetry={retry} />;
    }
    // Comes after the failure check, so an error with nothing to show is not hidden behind the
    // loading text. With alerts already in the list, loading doesn't replace the table.
    if (!catalogue.data || (hasNone && flow.loading)) return <Loading text="加载异动" />;
    return (
      <div ref={flow.tableContainerRef} className="relative size-full">
        <OptionFlowTable
          sourceData={flow.sourceData}
          displayData={flow.displayData}
          profiles={profiles}
          columnConfig={columnConfig}
          onOpen={handleOptionClick}
        />
        <OptionFlowFloatingActions
          pendingCount={flow.visiblePendingCount}
          showBackToTop={!flow.isAtTop}
          onFlush={flow.handleFlush}
          onBackToTop={flow.scrollToTop}
        />
      </div>
    );
  };
  return (
    <main className="flex h-full min-h-0 flex-col gap-2.5 p-3">
      <FlowFilterBar
        profiles={profiles}
        sectors={filters.sectors}
        pickedUnds={filters.pickedUnds}
        onPick={filters.setPickedUnds}
      >
        <MarketClosedMark />
        <OptionFlowToolbar
          isFilterVisible={isFilterVisible}
          isFiltered={isFilteredByUser(filterSettings)}
          onToggleFilter={() => setIsFilterVisible(!isFilterVisible)}
          columns={columnConfig}
          onSaveColumnConfig={saveColumnConfig}
        />
      </FlowFilterBar>
      {filters.lacksWatched && <WatchlistNotice />}
      {flow.error && !hasNone && (
        <RetryNotice onRetry={flow.reload} className="m-0">
          更新失败，{formatTime(flow.listedAt, 'MM-DD HH:mm:ss')} 之后的异动可能不全
        </RetryNotice>
      )}
      <div className="flex min-h-0 flex-1">
        <div className="flex min-w-0 flex-1">{content()}</div>
        <OptionFlowFilterPanel
          isVisible={isFilterVisible}
          settings={filterSettings}
          onApply={updateFilterSettings}
        />
      </div>
      {dialog}
    </main>
  );
}
