/*
 * Draws a row of tabs and, beside it, a scrollable row of buttons for the options of the active
 * tab. It holds no selection of its own: the active tab and the selected value come in as props,
 * and clicks go out through the two callbacks. When the tab changes, the old options fade out
 * before the new ones appear, and the row scrolls back to its start.
 */
import { AnimatePresence, motion, useReducedMotion } from 'motion/react';
import { type ReactNode, useEffect, useRef } from 'react';
import { type PillTabItem, PillTabs } from '@/components/navigation/PillTabs';
import { cn } from '@/ui/cn';

export interface CategoryOption {
  value: string;
  label: ReactNode;
}

interface Props<Tab extends string> {
  tabItems: readonly PillTabItem<Tab>[];
  activeTab: Tab;
  options: readonly CategoryOption[];
  /**
   * Compared with each option's `value`; if none is equal, no button is shown as pressed.
   */
  selectedValue: string;
  onTabChange: (tab: Tab) => void;
  onOptionChange: (value: string) => void;
  rightSlot?: ReactNode;
  className?: string;
}

/** Tabs, and in one line beside them the choices of the open tab. */
export function CategoryFilterTabs<Tab extends string>({
  tabItems,
  activeTab,
  options,
  selectedValue,
  onTabChange,
  onOptionChange,
  rightSlot,
  className,
}: Props<Tab>) {
  const row = useRef<HTMLDivElement>(null);
  // The tab the row was last scrolled for. It is a ref because updating it must not cause another
  // render.
  const shownTab = useRef(activeTab);
  const calm = useReducedMotion();
  useEffect(() => {
    // The effect also runs on mount and when the reduced-motion setting changes; without this
    // check the row would jump back to the left then, though the tab is the same.
    if (shownTab.current === activeTab) return;
    shownTab.current = activeTab;
    row.current?.scrollTo({ left: 0, behavior: calm ? 'auto' : 'smooth' });
  }, [activeTab, calm]);

  return (
    <div className={cn('flex min-w-0 flex-wrap items-center gap-x-3 gap-y-1.5 lg:flex-nowrap', className)}>
      <PillTabs items={tabItems} activeKey={activeTab} onChange={onTabChange} />
      <div
        ref={row}
        className="order-last h-7 min-w-0 flex-1 basis-full overflow-x-auto [scrollbar-width:none] lg:order-none lg:basis-0"
      >
        <AnimatePresence mode="wait" initial={false}>
          <motion.div
            key={activeTab}
            exit={calm ? undefined : { opacity: 0, y: -4, transition: { duration: 0.2, ease: 'easeOut' } }}
            className="flex h-7 w-max items-center gap-1"
          >
            {options.map(({ value, label }) => {
              const selected = value === selectedValue;
              return (
                <button
                  key={value}
                  type="button"
                  aria-pressed={selected}
                  onClick={() => onOptionChange(value)}
                  className={cn(
                    'inline-flex h-6 items-center gap-1 rounded-md px-2 whitespace-nowrap transition-colors',
                    selected
                      ? 'bg-primary font-semibold text-primary-foreground'
                      : 'text-muted-foreground hover:bg-foreground/6 hover:text-foreground',
                  )}
                >
                  {label}
                </button>
              );
            })}
          </motion.div>
        </AnimatePresence>
      </div>
      {rightSlot && <div className="ml-auto flex shrink-0 items-center">{rightSlot}</div>}
    </div>
  );
}
