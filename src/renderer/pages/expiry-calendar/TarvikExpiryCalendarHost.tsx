import { CalendarDaysIcon } from 'lucide-react';
import { Button } from '@/ui/Button';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { ExpiryCalendarDialog } from './ExpiryCalendarDialog';

/** The button in the sidebar that opens the calendar. */
export const TarvikExpiryCalendarHost = () => (
  <Tooltip>
    <ExpiryCalendarDialog
      trigger={
        <TooltipTrigger asChild>
          <Button
            variant="ghost"
            aria-label="打开期权到期日历"
            className="size-10 rounded-lg p-0 text-muted-foreground"
          >
            <CalendarDaysIcon className="size-5" />
          </Button>
        </TooltipTrigger>
      }
    />
    <TooltipContent side="right" sideOffset={8}>
      期权到期日历
    </TooltipContent>
  </Tooltip>
);
