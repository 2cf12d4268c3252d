import { ChevronRightIcon } from 'lucide-react';
import { useState } from 'react';
import { cn } from '@/ui/cn';
import { type DocItem, findParentIds } from '../../ground/help/documents/doc-tree';
import { getResourceLabel } from './teaching-entries';

interface TreeNavProps {
  items: readonly DocItem[];
  activeId: string;
  onItemClick(id: string): void;
}

/** The entries as a tree. Its groups open and close; the way to the shown entry opens by itself. */
export function TreeNav({ items, activeId, onItemClick }: TreeNavProps) {
  const openParents = (open: ReadonlySet<string>) =>
    new Set([...open, ...(findParentIds(items, activeId) ?? [])]);
  const [expanded, setExpanded] = useState(() => openParents(new Set(items.map(({ id }) => id))));
  const [followedId, setFollowedId] = useState(activeId);
  if (followedId !== activeId) {
    setFollowedId(activeId);
    setExpanded(openParents);
  }

  const toggle = (id: string) =>
    setExpanded((open) => {
      const next = new Set(open);
      if (!next.delete(id)) next.add(id);
      return next;
    });

  return (
    <ul className="grid gap-0.5">
      {items.map((item) => (
        <TreeItem
          key={item.id}
          item={item}
          level={0}
          activeId={activeId}
          expanded={expanded}
          onToggle={toggle}
          onItemClick={onItemClick}
        />
      ))}
    </ul>
  );
}

interface TreeItemProps {
  item: DocItem;
  level: number;
  activeId: string;
  expanded: ReadonlySet<string>;
  onToggle(id: string): void;
  onItemClick(id: string): void;
}

const rowLook = (active: boolean) =>
  cn(
    'flex w-full items-center gap-2 rounded-md py-1.5 pr-2 text-left text-xs transition-colors',
    active ? 'bg-primary-soft font-semibold text-primary-ink' : 'hover:bg-accent',
  );
/** A content stands one step further in than its group, under the group's title. */
const indent = (level: number) => ({ paddingLeft: `${0.5 + level * 1.25}rem` });

function TreeItem(props: TreeItemProps) {
  const { item, level, activeId, expanded, onToggle, onItemClick } = props;
  const { id, title, icon, children = [], contents = [] } = item;
  const isGroup = children.length + contents.length > 0;
  const open = expanded.has(id);
  const active = id === activeId;
  return (
    <li>
      <button
        type="button"
        className={rowLook(active)}
        style={indent(level)}
        aria-current={active ? 'page' : undefined}
        aria-expanded={isGroup ? open : undefined}
        onClick={() => (isGroup ? onToggle(id) : onItemClick(id))}
      >
        {isGroup ? (
          <ChevronRightIcon
            className={cn(
              'size-3.5 shrink-0 text-muted-foreground transition-transform',
              open && 'rotate-90',
            )}
          />
        ) : (
          <span className="size-3.5 shrink-0" />
        )}
        {icon && <span className={cn('shrink-0', !active && 'text-muted-foreground')}>{icon}</span>}
        <span className="truncate">{title}</span>
      </button>
      {isGroup && (
        <div
          inert={!open}
          className={cn(
            'grid transition-[grid-template-rows,opacity] duration-300 motion-reduce:transition-none',
            open ? 'grid-rows-[1fr]' : 'grid-rows-[0fr] opacity-0',
          )}
        >
          <ul className="min-h-0 overflow-hidden">
            {children.map((child) => (
              <TreeItem key={child.id} {...props} item={child} level={level + 1} />
            ))}
            {contents.map((content) => (
              <li key={content.id}>
                <button
                  type="button"
                  className={rowLook(content.id === activeId)}
                  style={indent(level + 1.5)}
                  aria-current={content.id === activeId ? 'page' : undefined}
                  onClick={() => onItemClick(content.id)}
                >
                  <span className="min-w-0 flex-1">{content.title}</span>
                  <span className="shrink-0 text-2xs font-normal text-muted-foreground">
                    {getResourceLabel(content)}
                  </span>
                </button>
              </li>
            ))}
          </ul>
        </div>
      )}
    </li>
  );
}
