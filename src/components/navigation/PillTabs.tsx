/*
 * Draws a row of buttons of which the caller chooses the active one; a click only asks for a
 * change through onChange. The coloured pill is rendered inside the active button, so a new key
 * puts it in another element at once. A layout effect then compares the new key with the last one
 * shown and has slidePill animate between the two buttons before the browser paints.
 */
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { cn } from '@/ui/cn';
import { slidePill } from './pill-motion';

export type PillTabItem<Key extends string = string> = {
  key: Key;
  label: ReactNode;
  icon?: ReactNode;
  title?: string;
  disabled?: boolean;
  className?: string;
  activeClassName?: string;
};

/**
 * The primary colour is repeated for hover, since the classes shared by the tabs change the text
 * colour there.
 */
const VARIANT_ACTIVE_TEXT = {
  primary: 'font-semibold text-primary-foreground hover:text-primary-foreground',
  soft: 'text-foreground',
} as const;

const VARIANT_ACTIVE_PILL = {
  primary: 'bg-primary shadow-raised',
  soft: 'bg-card shadow-raised dark:bg-secondary',
} as const;

type PillTabsProps<Key extends string> = {
  items: readonly PillTabItem<Key>[];
  activeKey: Key | undefined;
  onChange: (key: Key) => void;
  /** Makes disabled tabs clickable, so that the caller can say why they are. */
  onDisabledItemClick?: (item: PillTabItem<Key>) => void;
  variant?: keyof typeof VARIANT_ACTIVE_TEXT;
  /**
   * Takes away the hover background only; the text still changes colour.
   */
  disableHover?: boolean;
  /** A row with another identity starts with its pill in place instead of sliding it there. */
  layoutId?: string;
  className?: string;
  tabClassName?: string;
  activePillClassName?: string;
};

export function PillTabs<Key extends string>({
  items,
  activeKey,
  onChange,
  onDisabledItemClick,
  variant = 'primary',
  disableHover = false,
  layoutId,
  className,
  tabClassName,
  activePillClassName,
}: PillTabsProps<Key>) {
  const track = useRef<HTMLDivElement>(null);
  const pill = useRef<HTMLSpanElement>(null);
  // Starts with the first render's values, so that nothing slides on mount.
  const shown = useRef({ activeKey, layoutId });

  // Runs after every render without a dependency list; the comparison below ends it early when
  // neither value has changed.
  useLayoutEffect(() => {
    const last = shown.current;
    if (last.activeKey === activeKey && last.layoutId === layoutId) return;
    // Recorded before the returns below, so that a change without a slide still becomes the start
    // of the next one.
    shown.current = { activeKey, layoutId };

    // Each item renders exactly one child of the track, so the indexes match. A key that is absent
    // gives index -1 and thus undefined.
    const tabOf = (key: Key | undefined) =>
      track.current?.children[items.findIndex((item) => item.key === key)];
    const from = tabOf(last.activeKey);
    const to = tabOf(activeKey);
    // There is no pill when no item is active.
    if (last.layoutId !== layoutId || !pill.current) return;
    // The old tab is looked up among the current items; if it has gone, the pill simply appears in
    // the new tab.
    if (from instanceof HTMLElement && to instanceof HTMLElement) slidePill(pill.current, from, to);
  });

  return (
    <div
      ref={track}
      data-slot="pill-tabs"
      className={cn(
        'relative isolate inline-flex w-fit shrink-0 gap-0.5 rounded-lg bg-muted p-0.5',
        className,
      )}
    >
      {items.map((item) => {
        const active = item.key === activeKey;
        // Holds the callback only for a disabled item whose caller wants to explain it. The button
        // then stays enabled, because a disabled one would get no click.
        const explains = item.disabled && onDisabledItemClick;
        return (
          <button
            key={item.key}
            type="button"
            title={item.title}
            data-state={active ? 'active' : 'inactive'}
            aria-pressed={active}
            disabled={item.disabled && !explains}
            onClick={() => {
              // Comes before the active check, so a disabled tab explains itself even while
              // active.
              if (explains) explains(item);
              else if (!active) onChange(item.key);
            }}
            className={cn(
              'relative inline-flex h-6 items-center justify-center rounded-md px-1.5 text-xs whitespace-nowrap select-none sm:px-2.5',
              'text-muted-foreground transition-colors hover:text-foreground focus-visible:outline-offset-1',
              !active && !disableHover && 'hover:bg-foreground/6',
              item.disabled && 'opacity-50',
              item.disabled && !explains && 'cursor-not-allowed',
              active && VARIANT_ACTIVE_TEXT[variant],
              tabClassName,
              item.className,
              active && item.activeClassName,
            )}
          >
            {active && (
              <span
                ref={pill}
                aria-hidden="true"
                className={cn(
                  'absolute inset-0 z-0 rounded-md',
                  VARIANT_ACTIVE_PILL[variant],
                  activePillClassName,
                )}
              />
            )}
            <span className="relative z-10 inline-flex items-center gap-1.5 [&_svg]:size-3.5">
              {item.icon && <span className="hidden sm:inline-flex">{item.icon}</span>}
              {item.label}
            </span>
          </button>
        );
      })}
    </div>
  );
}
