/*
 * Puts an icon button with a tooltip in front of a dialog and draws the expiry calendar as the
 * dialog's content. The calendar part reads the product profiles, drops the overseas ones, groups
 * the rest by expiry date and passes them on with the exchange choices.
 */
import { CalendarDaysIcon } from 'lucide-react';
import { useMemo } from 'react';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogTitle, DialogTrigger } from '@/ui/Dialog';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { useFilterData } from '../market-parts/filters/use-filter-data';
import { useProductProfiles } from '../products/product-runtime';
import { groupByExpiryDate } from './expiry-days';
import { MarketExpiryCalendar } from './MarketExpiryCalendar';

/** The button in the sidebar that opens the calendar. */
export const TarvikExpiryCalendarHost = () => (
  <Dialog>
    <Tooltip>
      <TooltipTrigger asChild>
        <DialogTrigger asChild>
          <Button
            variant="ghost"
            aria-label="打开期权到期日历"
            className="size-10 rounded-lg p-0 text-muted-foreground"
          >
            <CalendarDaysIcon className="size-5" />
          </Button>
        </DialogTrigger>
      </TooltipTrigger>
      <TooltipContent side="right" sideOffset={8}>
        期权到期日历
      </TooltipContent>
    </Tooltip>
    <DialogContent className="flex max-h-[85%] w-[95%] max-w-5xl flex-col" aria-describedby={undefined}>
      <DialogTitle className="sr-only">期权到期日历</DialogTitle>
      <DomesticCalendar />
    </DialogContent>
  </Dialog>
);

/**
 * Kept apart from the host, so that its hooks run as part of the dialog's content and not with the
 * sidebar button.
 */
function DomesticCalendar() {
  const profiles = useProductProfiles();
  // Filtering and grouping run again only when the profiles change. A profile without a truthy
  // isOverseas counts as domestic.
  const calendarData = useMemo(
    () => groupByExpiryDate(profiles.filter(({ isOverseas }) => !isOverseas)),
    [profiles],
  );
  const { options } = useFilterData({ type: 'exchange', includeAll: false });
  return <MarketExpiryCalendar calendarData={calendarData} exchangeOptions={options} />;
}
