/*
 * Draws the sections, groups and items that createDocsTree makes as nested rows of buttons. It
 * keeps no state: the caller says through isOpen which parts are unfolded and learns of clicks
 * through onToggle and onSelect. A section's own items come before its groups, and the rows of a
 * closed part are not rendered at all.
 */
import { ChevronDownIcon, ChevronRightIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { cn } from '@/ui/cn';
import { NewBadge } from '../stream/StreamViews';
import type { DocsGroup, DocsItem, DocsSection } from './docs-tree';

interface TreeProps {
  sections: readonly DocsSection[];
  /**
   * The key of an item, such as "rest:3" or "mqtt:dataview", not of a section or group. If no
   * shown item has it, no row is marked.
   */
  selectedKey: string;
  /** While something is searched for, all that matches shows. */
  isOpen: (part: string) => boolean;
  /**
   * Gets the same name that isOpen is asked about: a section's bare key, such as "rest", or
   * "group:" and the group's key.
   */
  onToggle: (part: string) => void;
  onSelect: (key: string) => void;
}

interface RowProps {
  onClick: () => void;
  className?: string;
  isCurrent?: boolean;
  /**
   * Left out for rows that open a page, so that aria-expanded appears only on rows that fold
   * something.
   */
  isExpanded?: boolean;
  children: ReactNode;
}

/** The page that a link leads to is seen in the contents, too. */
const showInTree = (row: HTMLElement | null) => row?.scrollIntoView({ block: 'nearest' });

/**
 * showInTree stands outside the component so that its identity never changes: React then calls it
 * when a row becomes current, not at every render, which would scroll the contents back again and
 * again. It is also called with null when the row goes away or is no longer current.
 */
const Row = ({ onClick, className, isCurrent, isExpanded, children }: RowProps) => (
  <button
    ref={isCurrent ? showInTree : undefined}
    type="button"
    aria-current={isCurrent ? 'page' : undefined}
    aria-expanded={isExpanded}
    className={cn(
      'flex min-h-7 w-full items-center gap-1.5 rounded-md px-2 py-1 text-left text-xs transition-colors',
      className,
    )}
    onClick={(event) => {
      // A click made with Enter or Space has a detail of 0, so the focus stays on the row for
      // those who move by keyboard; a mouse click counts from 1 and gives the focus up.
      onClick();
      // Keys pressed after a click belong to the page.
      if (event.detail) event.currentTarget.blur();
    }}
  >
    {children}
  </button>
);

const Chevron = ({ isOpen }: { isOpen: boolean }) => {
  const Icon = isOpen ? ChevronDownIcon : ChevronRightIcon;
  return <Icon aria-hidden="true" className="size-3.5 shrink-0 text-muted-foreground" />;
};

const Count = ({ children }: { children: number }) => (
  <span className="ml-auto text-2xs font-normal text-muted-foreground tabular-nums">{children}</span>
);

/** The contents of the documentation, beside the page that is read. */
export function DocsTree({ sections, selectedKey, isOpen, onToggle, onSelect }: TreeProps) {
  // Serves items directly in a section and items in a group alike; only the indent differs, 'pl-7'
  // for the former and 'pl-10' for the latter.
  const itemRow = ({ key, label, method, isNew }: DocsItem, indent: string) => (
    <Row
      key={key}
      isCurrent={key === selectedKey}
      className={cn(
        indent,
        key === selectedKey
          ? 'bg-muted font-semibold text-foreground'
          : 'text-muted-foreground hover:text-foreground',
      )}
      onClick={() => onSelect(key)}
    >
      <span className="min-w-0 truncate" title={label}>
        {label}
      </span>
      {isNew && <NewBadge />}
      {method && (
        <span
          className={cn(
            'ml-auto w-8 shrink-0 text-right text-[0.625rem] font-bold',
            method === 'WS' ? 'text-warning' : 'text-down',
          )}
        >
          {method}
        </span>
      )}
    </Row>
  );

  const groupRows = ({ key, title, items }: DocsGroup) => {
    // The prefix keeps a group apart from a section of the same key, since both are folded through
    // the same isOpen and onToggle.
    const part = `group:${key}`;
    const rows = items.map((item) => itemRow(item, 'pl-10'));
    // Without a key there is nothing to fold by, so these rows show whenever their section is
    // open, under a plain heading instead of a button.
    if (key === undefined) {
      return (
        <div key="others">
          <p className="py-1 pl-5 text-xs font-bold">{title}</p>
          {rows}
        </div>
      );
    }
    return (
      <div key={key}>
        <Row className="pl-5 font-bold" isExpanded={isOpen(part)} onClick={() => onToggle(part)}>
          <Chevron isOpen={isOpen(part)} />
          <span className="min-w-0 truncate" title={title}>
            {title}
          </span>
          <Count>{items.length}</Count>
        </Row>
        {isOpen(part) && rows}
      </div>
    );
  };

  return (
    <nav aria-label="文档目录" className="flex flex-col gap-2">
      {sections.map(({ key, title, count, isNew, items, groups }) => (
        <div key={key}>
          <Row className="font-bold uppercase" isExpanded={isOpen(key)} onClick={() => onToggle(key)}>
            <Chevron isOpen={isOpen(key)} />
            <span className="min-w-0 truncate">{title}</span>
            {isNew && <NewBadge />}
            <Count>{count}</Count>
          </Row>
          {isOpen(key) && (
            <>
              {items.map((item) => itemRow(item, 'pl-7'))}
              {groups.map(groupRows)}
            </>
          )}
        </div>
      ))}
    </nav>
  );
}
