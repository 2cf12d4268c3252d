import { LayersIcon } from 'lucide-react';
import { type ComponentType, type ReactElement, useMemo, useRef, useState } from 'react';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { MultiSelectPanel } from './MultiSelectPanel';
import { MultiSelectTrigger } from './MultiSelectTrigger';
import { type MultiSelectOption, shareOf } from './options';

const NO_OPTIONS: readonly MultiSelectOption[] = [];
const NO_VALUES: readonly string[] = [];

export type MultiSelectProps = {
  options?: readonly MultiSelectOption[];
  /** In the order of choosing. */
  value?: readonly string[];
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
  const trigger = useRef<HTMLDivElement>(null);
  const [open, setOpen] = useState(false);
  const [collapsed, setCollapsed] = useState<ReadonlySet<string>>(new Set());

  const labels = useMemo(() => {
    const byValue = new Map(options.map((option) => [option.value, option.label]));
    return value.map((key) => byValue.get(key)).filter((label): label is string => Boolean(label));
  }, [options, value]);

  const allValues = options.map((option) => option.value);
  const isAll = shareOf(allValues, new Set(value)) === 'all';
  const hasChoice = labels.length > 0;
  const isFilter = allSelectedLabel !== undefined;
  const isConstrained = isFilter ? options.length > 0 && !isAll : hasChoice;

  const triggerText = (): string => {
    if (isAll && isFilter) return allSelectedLabel;
    if (!hasChoice) return placeholder;
    return labels.length > maxCount ? `已选 ${labels.length} 项` : labels.join('、');
  };

  return (
    <Popover open={open} onOpenChange={setOpen} modal={modal}>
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
        className={cn('flex w-75 flex-col p-0', popoverContentClassName)}
        onInteractOutside={(event) => {
          if (trigger.current?.contains(event.target as Node)) event.preventDefault();
        }}
      >
        <MultiSelectPanel
          options={options}
          value={value}
          onValueChange={(next) => onValueChange?.(next)}
          isFilter={isFilter}
          singleSelect={singleSelect}
          searchPlaceholder={searchPlaceholder}
          emptyText={emptyText}
          collapsed={collapsed}
          onCollapsedChange={setCollapsed}
          onClose={() => setOpen(false)}
        />
      </PopoverContent>
    </Popover>
  );
}
