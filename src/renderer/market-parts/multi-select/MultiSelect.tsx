/*
 * A popover with a search field and grouped options, opened by a built-in or a custom trigger. The
 * chosen values belong to the caller: each change computes a whole new list and hands it to
 * `onValueChange`, and the display follows once `value` comes back. Only the open state, the
 * search text and the collapsed groups are kept here. Setting `allSelectedLabel` turns the control
 * into a filter, with a select-all row and a different meaning of clearing.
 */
import { LayersIcon, SearchIcon } from 'lucide-react';
import { type ComponentType, type ReactElement, useMemo, useRef, useState } from 'react';
import { ComposedInput } from '@/ui/ComposedInput';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { CheckBox } from './CheckBox';
import { MultiSelectTrigger } from './MultiSelectTrigger';
import { OptionList } from './OptionList';
import { groupOptions, type MultiSelectOption, shareOf, toggleValues } from './options';

/**
 * Shared empty defaults keep their identity between renders, so the memos below are not recomputed
 * for nothing.
 */
const NO_OPTIONS: readonly MultiSelectOption[] = [];
const NO_VALUES: readonly string[] = [];

export type MultiSelectProps = {
  options?: readonly MultiSelectOption[];
  /** In the order of choosing. */
  value?: readonly string[];
  /**
   * Gets the complete new selection, not just the value that changed.
   */
  onValueChange?: (value: string[]) => void;
  placeholder?: string;
  /** So many labels are listed in the trigger before it shows a count. */
  maxCount?: number;
  /** Given, a full choice means "no filter", and clearing goes back to it. */
  allSelectedLabel?: string;
  singleSelect?: boolean;
  searchPlaceholder?: string;
  emptyText?: string;
  ariaLabel?: string;
  triggerIcon?: ComponentType<{ className?: string }>;
  /**
   * A function gets the text of the current choice, or '' when there is none. A custom trigger
   * replaces the built-in one together with its clear action.
   */
  customTrigger?: ReactElement | ((selectValue: string) => ReactElement);
  modal?: boolean;
  className?: string;
  triggerIconClassName?: string;
  triggerLabelWidthClassName?: string;
  popoverContentClassName?: string;
};

export function MultiSelect({
  options = NO_OPTIONS,
  value = NO_VALUES,
  onValueChange,
  placeholder = '选择选项',
  maxCount = 3,
  allSelectedLabel,
  singleSelect = false,
  searchPlaceholder = '搜索...',
  emptyText = '未找到选项',
  ariaLabel,
  triggerIcon = LayersIcon,
  customTrigger,
  modal = false,
  className,
  triggerIconClassName,
  triggerLabelWidthClassName,
  popoverContentClassName,
}: MultiSelectProps) {
  // Set only by the built-in trigger; it stays null when `customTrigger` is given.
  const trigger = useRef<HTMLDivElement>(null);
  const [open, setOpen] = useState(false);
  const [search, setSearch] = useState('');
  const [collapsed, setCollapsed] = useState<ReadonlySet<string>>(new Set());

  const query = search.trim().toLowerCase();
  const chosen = useMemo(() => new Set(value), [value]);
  const groups = useMemo(() => groupOptions(options, query), [options, query]);
  // Labels follow the order of `value`, not that of the options. Values without a matching option,
  // or with an empty label, drop out, so this list can be shorter than `value`.
  const labels = useMemo(() => {
    const byValue = new Map(options.map((option) => [option.value, option.label]));
    return value.map((key) => byValue.get(key)).filter((label): label is string => Boolean(label));
  }, [options, value]);

  const allValues = options.map((option) => option.value);
  const share = shareOf(allValues, chosen);
  // Counts labels rather than values: if the chosen values are all missing from the options, the
  // trigger shows the placeholder.
  const hasChoice = labels.length > 0;
  const isFilter = allSelectedLabel !== undefined;
  // Decides whether the trigger offers clearing. A filter with 5 options is constrained when 3 are
  // chosen and free when all 5 are; a plain select is constrained as soon as one label is chosen.
  // Without options, a filter has nothing to reset.
  const isConstrained = isFilter ? options.length > 0 && share !== 'all' : hasChoice;

  const triggerText = (): string => {
    if (share === 'all' && isFilter) return allSelectedLabel;
    if (!hasChoice) return placeholder;
    // With `maxCount` 3, three labels are joined by 、 while four become 已选 4 项.
    return labels.length > maxCount ? `已选 ${labels.length} 项` : labels.join('、');
  };

  function changeOpen(next: boolean): void {
    setOpen(next);
    // Closing drops the search, so the next opening starts with the full list.
    if (!next) setSearch('');
  }

  function toggleValue(key: string): void {
    // With single choice, the new value replaces the old one. Picking the value already chosen
    // reports nothing and only closes the popover, so it cannot be deselected this way.
    if (!singleSelect) onValueChange?.(toggleValues(value, [key]));
    else if (!chosen.has(key)) onValueChange?.([key]);
    // Goes through `changeOpen` instead of `setOpen`, so that the search text is cleared here too.
    if (singleSelect) changeOpen(false);
  }

  function toggleGroupCollapsed(key: string): void {
    // During a search the list is given an empty collapsed set and shows its groups open; a toggle
    // then would have no visible effect and would surprise the user once the search is cleared.
    if (query !== '') return;
    // Works on a copy, since React skips the render when it gets the same Set back. `delete`
    // returns false for a group that was not collapsed, and that group is then added.
    const next = new Set(collapsed);
    if (!next.delete(key)) next.add(key);
    setCollapsed(next);
  }

  return (
    <Popover open={open} onOpenChange={changeOpen} modal={modal}>
      {customTrigger ? (
        <PopoverTrigger asChild>
          {typeof customTrigger === 'function'
            ? customTrigger(hasChoice ? triggerText() : '')
            : customTrigger}
        </PopoverTrigger>
      ) : (
        <MultiSelectTrigger
          ref={trigger}
          label={ariaLabel ?? placeholder}
          text={triggerText()}
          hasChoice={hasChoice}
          open={open}
          clearLabel={isConstrained ? (isFilter ? '重置为全部品种' : '清空已选') : undefined}
          onClear={() => onValueChange?.(isFilter ? allValues : [])}
          icon={triggerIcon}
          className={className}
          iconClassName={triggerIconClassName}
          textClassName={triggerLabelWidthClassName}
        />
      )}
      <PopoverContent
        align="start"
        sideOffset={10}
        aria-label={ariaLabel ?? placeholder}
        className={cn(
          'flex max-h-(--radix-popover-content-available-height) w-75 max-w-[calc(100vw-1rem)] flex-col p-0',
          popoverContentClassName,
        )}
        onInteractOutside={(event) => {
          // A press on the built-in trigger counts as outside the content and would close the
          // popover, so the default is prevented for it. With a custom trigger the ref is null and
          // nothing is prevented here.
          if (trigger.current?.contains(event.target as Node)) event.preventDefault();
        }}
      >
        <div className="flex h-9 shrink-0 items-center gap-2 border-b px-3 has-focus-visible:border-ring">
          <SearchIcon aria-hidden="true" className="size-3.5 shrink-0 text-muted-foreground" />
          <ComposedInput
            value={search}
            placeholder={searchPlaceholder}
            aria-label={searchPlaceholder}
            onChange={(event) => setSearch(event.target.value)}
            className="h-full min-w-0 flex-1 bg-transparent outline-hidden"
          />
        </div>
        {isFilter && (
          <div className="flex h-8 shrink-0 items-center justify-between border-b px-3 text-muted-foreground">
            <span aria-live="polite">{`显示 ${labels.length} / ${options.length} 个品种`}</span>
            <button
              type="button"
              disabled={options.length === 0}
              aria-label={share === 'all' && options.length > 0 ? '取消全选' : '全选'}
              onClick={() => onValueChange?.(share === 'all' ? [] : allValues)}
              className="flex h-6 items-center gap-1.5 rounded-sm px-1 hover:text-foreground disabled:opacity-50"
            >
              <CheckBox share={share} /> 全选
            </button>
          </div>
        )}
        <div className="max-h-75 min-h-0 overflow-y-auto p-1">
          <OptionList
            groups={groups}
            chosen={chosen}
            collapsed={query === '' ? collapsed : new Set()}
            singleSelect={singleSelect}
            emptyText={emptyText}
            onToggleValue={toggleValue}
            onToggleGroup={(values) => onValueChange?.(toggleValues(value, values))}
            onToggleCollapsed={toggleGroupCollapsed}
          />
        </div>
      </PopoverContent>
    </Popover>
  );
}
