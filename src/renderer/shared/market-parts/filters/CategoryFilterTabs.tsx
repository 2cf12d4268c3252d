import { AnimatePresence, motion, useReducedMotion } from 'motion/react';
import type { ReactNode } from 'react';
import { type PillTabItem, PillTabs } from '@/components/navigation/PillTabs';
import { SidewaysRow } from '@/components/navigation/SidewaysRow';
import { cn } from '@/ui/cn';

export interface CategoryOption {
  value: string;
  label: ReactNode;
}

interface Choices {
  options: readonly CategoryOption[];
  selectedValue: string;
  onOptionChange: (value: string) => void;
}

interface Props<Tab extends string> extends Choices {
  tabItems: readonly PillTabItem<Tab>[];
  activeTab: Tab;
  onTabChange: (tab: Tab) => void;
  rightSlot?: ReactNode;
  className?: string;
}

/** Tabs, and in one line beside them the choices of the open tab. */
export function CategoryFilterTabs<Tab extends string>({
  tabItems,
  activeTab,
  onTabChange,
  rightSlot,
  className,
  ...choices
}: Props<Tab>) {
  const calm = useReducedMotion();
  return (
    <div className={cn('flex min-w-0 flex-wrap items-center gap-x-3 gap-y-1.5', className)}>
      <PillTabs items={tabItems} activeKey={activeTab} onChange={onTabChange} />
      {/* With less room than for some choices the right side moves below them. */}
      <div className="h-7 min-w-0 flex-1 basis-72">
        <AnimatePresence mode="wait" initial={false}>
          <motion.div
            key={activeTab}
            exit={calm ? undefined : { opacity: 0, y: -4, transition: { duration: 0.2, ease: 'easeOut' } }}
          >
            <ChoiceRow {...choices} />
          </motion.div>
        </AnimatePresence>
      </div>
      {rightSlot && <div className="ml-auto flex shrink-0 items-center">{rightSlot}</div>}
    </div>
  );
}

const ChoiceRow = ({ options, selectedValue, onOptionChange }: Choices) => (
  <SidewaysRow className="h-7 items-center">
    {options.map(({ value, label }) => {
      const selected = value === selectedValue;
      return (
        <button
          key={value}
          type="button"
          aria-pressed={selected}
          onClick={() => onOptionChange(value)}
          className={cn(
            'inline-flex h-6 shrink-0 items-center gap-1 rounded-md px-2 whitespace-nowrap transition-colors',
            selected
              ? 'bg-primary font-semibold text-primary-foreground [&_img]:brightness-0 [&_img]:invert'
              : 'text-muted-foreground hover:bg-foreground/6 hover:text-foreground',
          )}
        >
          {label}
        </button>
      );
    })}
  </SidewaysRow>
);
