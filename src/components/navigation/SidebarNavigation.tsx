/*
 * Draws a titled navigation list in one of two forms: buttons that report the chosen id, or plain
 * links that leave the move to the browser. SidebarNavigation picks the form and works out for
 * each item whether it is active; the two item components only draw what they are given. No
 * selection is kept here, so the caller must pass a new activeId to move the highlight.
 */
import { cn } from '@/ui/cn';
import { IconifyIcon } from '../icons/IconifyIcon';

/**
 * Which optional fields matter depends on the form: buttons show title and description, links use
 * label and href. A field missing for the chosen form leaves its place empty.
 */
export type NavigationItem = {
  id: string;
  icon: string;
  title?: string;
  description?: string;
  label?: string;
  href?: string;
};

type NavItemProps = { item: NavigationItem; isActive: boolean; className?: string };

export function DescriptiveNavItem({
  item,
  isActive,
  onClick,
  className,
}: NavItemProps & { onClick?: () => void }) {
  // An undefined aria-current leaves the attribute out, so only the active item is announced as
  // the current page.
  return (
    <button
      type="button"
      aria-current={isActive ? 'page' : undefined}
      onClick={onClick}
      className={cn(
        'flex w-full items-center gap-2.5 rounded-md border border-transparent p-2 text-left transition-colors',
        isActive ? 'border-primary/40 bg-primary-soft text-primary-ink' : 'hover:bg-accent',
        className,
      )}
    >
      <span
        className={cn(
          'flex size-8 shrink-0 items-center justify-center rounded-md',
          isActive ? 'bg-primary/15' : 'bg-secondary text-muted-foreground',
        )}
      >
        <IconifyIcon icon={item.icon} width={16} height={16} />
      </span>
      <span className="min-w-0">
        <span className="block truncate text-xs font-semibold">{item.title}</span>
        <span className={cn('block truncate text-2xs', !isActive && 'text-muted-foreground')}>
          {item.description}
        </span>
      </span>
    </button>
  );
}

/**
 * Takes no click handler; without an href the anchor leads nowhere and cannot be reached by
 * keyboard.
 */
export function LinkNavItem({ item, isActive, className }: NavItemProps) {
  return (
    <a
      href={item.href}
      aria-current={isActive ? 'page' : undefined}
      className={cn(
        'flex w-full items-center gap-2.5 rounded-md border border-transparent px-2.5 py-1.5 text-xs transition-colors',
        isActive ? 'border-primary-ink/30 bg-accent font-semibold text-primary-ink' : 'hover:bg-accent',
        className,
      )}
    >
      <IconifyIcon icon={item.icon} width={20} height={20} />
      <span className="truncate">{item.label}</span>
    </a>
  );
}

type SidebarNavigationProps = {
  items: readonly NavigationItem[];
  /**
   * Left out, it matches no id and no item is highlighted.
   */
  activeId?: string;
  /**
   * Called in the descriptive form only, also for the item that is already active.
   */
  onItemClick?: (id: string) => void;
  variant?: 'descriptive' | 'link';
  /**
   * Also names the navigation for screen readers, even when showTitle hides the heading.
   */
  title?: string;
  showTitle?: boolean;
  className?: string;
  itemClassName?: string;
};

export function SidebarNavigation({
  items,
  activeId,
  onItemClick,
  variant = 'descriptive',
  title = '导航菜单',
  showTitle = true,
  className,
  itemClassName,
}: SidebarNavigationProps) {
  // Gathers the props that both forms share. The React key is not among them, as it belongs on the
  // outermost element of each entry, which is the list item for links.
  const entry = (item: NavigationItem) => ({
    item,
    isActive: item.id === activeId,
    className: itemClassName,
  });
  return (
    <aside className={cn('flex h-full flex-col', className)}>
      <nav aria-label={title} className="min-h-0 flex-1 overflow-y-auto p-3">
        {showTitle && <h2 className="px-2 pb-2 text-2xs text-muted-foreground">{title}</h2>}
        {variant === 'descriptive' ? (
          <div className="grid gap-1">
            {items.map((item) => (
              <DescriptiveNavItem key={item.id} {...entry(item)} onClick={() => onItemClick?.(item.id)} />
            ))}
          </div>
        ) : (
          <ul className="grid gap-0.5">
            {items.map((item) => (
              <li key={item.id}>
                <LinkNavItem {...entry(item)} />
              </li>
            ))}
          </ul>
        )}
      </nav>
    </aside>
  );
}
