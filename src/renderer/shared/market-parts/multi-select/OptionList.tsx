import { ChevronDownIcon, ChevronRightIcon, SearchIcon } from 'lucide-react';
import { Badge } from '@/components/Badge';
import { cn } from '@/ui/cn';
import { CheckBox } from './CheckBox';
import { type OptionGroup, shareOf } from './options';

type OptionListProps = {
  groups: readonly OptionGroup[];
  /** The value that Enter takes. */
  best: string | undefined;
  chosen: ReadonlySet<string>;
  collapsed: ReadonlySet<string>;
  singleSelect: boolean;
  emptyText: string;
  onToggleValue: (value: string) => void;
  onToggleGroup: (values: string[]) => void;
  onToggleCollapsed: (key: string) => void;
};

function GroupHeader({
  group,
  isCollapsed,
  chosen,
  ...on
}: {
  group: OptionGroup;
  isCollapsed: boolean;
  chosen: ReadonlySet<string>;
  /** Left out where only one option can be chosen. */
  onToggle: (() => void) | undefined;
  onToggleCollapsed: () => void;
}) {
  const share = shareOf(
    group.options.map(({ value }) => value),
    chosen,
  );
  const Chevron = isCollapsed ? ChevronRightIcon : ChevronDownIcon;
  return (
    <div className="sticky top-0 z-10 flex items-center bg-popover text-2xs text-muted-foreground">
      <button
        type="button"
        aria-expanded={!isCollapsed}
        aria-label={`${isCollapsed ? '展开' : '折叠'}${group.label}`}
        onClick={on.onToggleCollapsed}
        className="flex h-6 min-w-0 flex-1 items-center gap-1 rounded-sm px-1 text-left hover:text-foreground"
      >
        <Chevron className="size-3 shrink-0" />
        <span className="truncate">{group.label}</span>
      </button>
      {on.onToggle && (
        <button
          type="button"
          aria-pressed={share === 'all'}
          aria-label={`${share === 'all' ? '取消全选' : '全选'}${group.label}`}
          onClick={on.onToggle}
          className="flex size-6 items-center justify-center rounded-sm hover:bg-secondary"
        >
          <CheckBox share={share} />
        </button>
      )}
    </div>
  );
}

/** The groups of options below the search field. */
export function OptionList({
  groups,
  best,
  chosen,
  collapsed,
  singleSelect,
  emptyText,
  onToggleValue,
  onToggleGroup,
  onToggleCollapsed,
}: OptionListProps) {
  if (groups.length === 0) {
    return (
      <div className="flex flex-col items-center gap-2 py-8 text-muted-foreground">
        <SearchIcon aria-hidden="true" className="size-5" />
        {emptyText}
      </div>
    );
  }
  return groups.map((group) => {
    const isCollapsed = group.label !== undefined && collapsed.has(group.key);
    return (
      <div key={group.key}>
        {group.label !== undefined && (
          <GroupHeader
            group={group}
            isCollapsed={isCollapsed}
            chosen={chosen}
            onToggle={singleSelect ? undefined : () => onToggleGroup(group.options.map(({ value }) => value))}
            onToggleCollapsed={() => onToggleCollapsed(group.key)}
          />
        )}
        {!isCollapsed &&
          group.options.map(({ value, label, underlying }) => {
            const isChosen = chosen.has(value);
            return (
              <button
                key={value}
                type="button"
                aria-pressed={isChosen}
                data-best={value === best || undefined}
                onClick={() => onToggleValue(value)}
                className={cn(
                  'flex h-7 w-full scroll-mt-6 items-center gap-2 rounded-sm px-2 text-left hover:bg-accent',
                  'data-best:ring-1 data-best:ring-ring data-best:ring-inset',
                  isChosen && 'bg-primary-soft hover:bg-primary-soft',
                )}
              >
                {!singleSelect && <CheckBox share={isChosen ? 'all' : 'none'} />}
                <span className="min-w-0 flex-1 truncate">{label}</span>
                <Badge variant="secondary">{underlying}</Badge>
              </button>
            );
          })}
      </div>
    );
  });
}
