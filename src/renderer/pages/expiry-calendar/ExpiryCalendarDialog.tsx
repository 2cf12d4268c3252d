import type { ReactNode } from 'react';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import { useFilterData } from '../../shared/market-parts/filters/use-filter-data';
import { useProductProfiles, useProductProfilesQuery } from '../../shared/products/product-runtime';
import { FilterDialog } from './FilterDialog';
import { MarketExpiryCalendar } from './MarketExpiryCalendar';
import { useGroupedExpiryCalendar } from './use-grouped-expiry-calendar';

/** As high as its month, and up from the lower edge of the window. */
export const EXPIRY_CALENDAR_DIALOG_CLASS =
  'flex h-auto max-h-[85%] flex-col [--slide-from:-50%_100vh] ' +
  'data-[state=open]:animate-[slide-in_300ms_var(--ease-out)] ' +
  'data-[state=closed]:animate-[slide-out_300ms_ease-in_forwards]';

interface Props {
  trigger: ReactNode;
  onOpenChange?: (open: boolean) => void;
}

export const ExpiryCalendarDialog = (props: Props) => (
  <FilterDialog title="期权到期日历" contentClassName={EXPIRY_CALENDAR_DIALOG_CLASS} {...props}>
    <DomesticCalendar />
  </FilterDialog>
);

/** Asks for its data when it is opened, not with the window. */
function DomesticCalendar() {
  const products = useProductProfilesQuery();
  const calendarData = useGroupedExpiryCalendar(useProductProfiles());
  const { options } = useFilterData({ type: 'exchange', includeAll: false });
  // Without the products nothing would seem to expire.
  if (!products.data) {
    return (
      <QueryStateBoundary query={products} failedTitle="到期日加载失败" className="py-16">
        {() => null}
      </QueryStateBoundary>
    );
  }
  return <MarketExpiryCalendar calendarData={calendarData} exchangeOptions={options} />;
}
