/*
 * Offers the past days whose smiles can be laid over the current ones, as check boxes in a
 * popover. The button shows how many of them are switched on, or an arrow when none is. All state
 * lives in usePastSmiles, whose control object is this component's props: a click calls onToggle
 * with the date, and the new state comes back through shown and awaited.
 */
import { ChevronDownIcon } from 'lucide-react';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { Button } from '@/ui/Button';
import { Checkbox } from '@/ui/Checkbox';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { Spinner } from '@/ui/Spinner';
import { PAST_SURFACE_COLORS, type usePastSmiles } from './use-past-smiles';

/**
 * Derived from the hook's result, so the two cannot drift apart.
 */
export type VolatilityHistoryOverlayControlProps = ReturnType<typeof usePastSmiles>['control'];

/** Switches the smiles of past days on and off. */
export function VolatilityHistoryOverlayControl(props: VolatilityHistoryOverlayControlProps) {
  // Dates are undefined until they have loaded; the empty default lets the button be drawn before
  // that.
  const { dates = [], shown } = props;
  // Counts only listed dates: one that is still marked in shown but has left the list does not add
  // to the number.
  const activeCount = dates.filter((date) => shown[date]).length;
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button variant="ghost" size="xs" className="rounded-full px-2.5 font-normal">
          <span className="hidden @2xl:inline">叠加历史隐波</span>
          <span className="@2xl:hidden">历史叠加</span>
          {activeCount > 0 ? (
            <span className="min-w-4 rounded-full bg-primary px-1 text-center text-2xs leading-4 text-primary-foreground">
              {activeCount}
            </span>
          ) : (
            <ChevronDownIcon className="size-3.5" />
          )}
        </Button>
      </PopoverTrigger>
      <PopoverContent align="end" sideOffset={10} aria-label="叠加历史隐波" className="w-50 p-2">
        <Dates {...props} />
      </PopoverContent>
    </Popover>
  );
}

/**
 * A colour belongs to a place in the list, not to a date, and repeats when the list is longer than
 * the palette: with four colours, index 5 would take colour 1.
 */
function Dates({ dates, shown, awaited, onToggle, isError, onRetry }: VolatilityHistoryOverlayControlProps) {
  // An error matters only while there are no dates; a list once loaded stays usable when a later
  // request fails.
  if (!dates && isError) {
    return <LoadFailed title="历史日期加载失败" onRetry={onRetry} />;
  }
  if (!dates) return <Loading size="sm" text="正在加载历史日期..." className="py-2" />;
  return (
    <>
      <p className="px-1.5 pb-1 text-muted-foreground">当前可叠加 {dates.length} 个历史日期</p>
      {dates.map((date, index) => (
        // biome-ignore lint/a11y/noLabelWithoutControl: the check box is a button of the label's own
        <label
          key={date}
          className="flex h-7 cursor-pointer items-center gap-2 rounded-sm px-1.5 tabular-nums hover:bg-accent"
        >
          <Checkbox checked={Boolean(shown[date])} onCheckedChange={() => onToggle(date)} />
          <span
            aria-hidden="true"
            className="size-2 rounded-full"
            style={{ background: PAST_SURFACE_COLORS[index % PAST_SURFACE_COLORS.length] }}
          />
          {date}
          {awaited[date] && <Spinner size="sm" className="ml-auto" />}
        </label>
      ))}
    </>
  );
}
