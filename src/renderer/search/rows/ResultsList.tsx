/*
 * Shows a search's result rows in one of two ways, chosen by `embedded`. On its own, the list
 * scrolls itself and mounts the rows near the visible part, with padding in place of the rest.
 * Inside a command menu each row keeps an element in the page, and the menu's own scroller decides
 * which profile rows have content. Both ways share the row keys, the virtualizer hook and `Row`,
 * which picks the component for a row and hands it the right callback.
 */
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { isSelectableListRow, type SelectableListRow, type SymbolListRow } from '../result-rows';
import { resolveWatchSymbolId } from '../watch-identity';
import { ProfileRow } from './ProfileRow';
import { ToolRow } from './ToolRow';
import { useRowVirtualizer } from './use-row-virtualizer';
import { WatchRow } from './WatchRow';

type ResultsListProps = {
  listRows: readonly SymbolListRow[];
  /**
   * Counts positions in `listRows`, headings included. With null no row is marked and nothing is
   * scrolled; the embedded list does not use it.
   */
  activeIndex: number | null;
  /** Without it the rows follow their product instead of choosing it. */
  onSelect?: (productUnd: string, expiration: string) => void;
  onSelectTool: (href: string) => void;
  onHoverIndex?: (index: number) => void;
  isMobile: boolean;
  /** In a command menu, which scrolls, marks and activates the rows. */
  embedded?: boolean;
};

/**
 * React and the virtualizer both get this key, so a measured height stays with its row when
 * filtering moves it to another index. The `section:` prefix keeps a heading apart from a tool
 * with the same id.
 */
function rowKey(row: SymbolListRow | undefined): string {
  switch (row?.kind) {
    case 'section':
      return `section:${row.id}`;
    case 'profile':
      return row.profile.productUnd;
    case 'tool':
      return row.tool.id;
    case 'watch':
      return resolveWatchSymbolId(row.entry.productUnd, row.entry.expiration, row.entry.watchMode);
    default:
      return '';
  }
}

export function ResultsList(props: ResultsListProps) {
  return props.embedded ? <EmbeddedRows {...props} /> : <ScrollingRows {...props} />;
}

function ScrollingRows(props: ResultsListProps) {
  const { listRows, activeIndex, onHoverIndex, isMobile } = props;
  const scroller = useRef<HTMLDivElement>(null);
  const virtualizer = useRowVirtualizer(listRows, {
    isMobile,
    embedded: false,
    getScrollElement: () => scroller.current,
    getItemKey: (index) => rowKey(listRows[index]),
  });
  // Runs before the browser paints, so a newly marked row is brought into view without a frame in
  // the old position.
  useLayoutEffect(() => {
    if (activeIndex !== null) virtualizer.scrollToIndex(activeIndex, { align: 'auto' });
  }, [activeIndex, virtualizer]);

  const inSight = virtualizer.getVirtualItems();
  // The two paddings stand in for the rows that are not mounted and keep the scrollbar true. If
  // the mounted rows reach from 400 to 800 px of 4000, the top gets 400 and the bottom 3200. With
  // no mounted row the whole size becomes bottom padding.
  const paddingTop = inSight[0]?.start ?? 0;
  const paddingBottom = virtualizer.getTotalSize() - (inSight.at(-1)?.end ?? 0);
  return (
    <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto p-2">
      <div style={{ paddingTop, paddingBottom }}>
        {inSight.map(({ index, key }) => {
          const row = listRows[index];
          if (!row) return null;
          // Headings get no pointer handler, so the pointer can't mark them. The gap below a
          // selectable row is padding and not margin, because it has to count in the measured
          // height.
          const selectable = isSelectableListRow(row);
          return (
            <div
              key={key}
              ref={virtualizer.measureElement}
              data-index={index}
              className={selectable ? 'pb-2' : undefined}
              onPointerMove={selectable ? () => onHoverIndex?.(index) : undefined}
            >
              {selectable ? (
                <Row {...props} row={row} isActive={index === activeIndex} />
              ) : (
                <Heading isFirst={index === 0}>{row.label}</Heading>
              )}
            </div>
          );
        })}
      </div>
    </div>
  );
}

/** All rows stay in the page, so that the menu can step through them; those out of sight are empty. */
function EmbeddedRows(props: ResultsListProps) {
  const { listRows, isMobile } = props;
  const list = useRef<HTMLDivElement>(null);
  const virtualizer = useRowVirtualizer(listRows, {
    isMobile,
    embedded: true,
    // The scroller belongs to the surrounding menu and is looked up through the DOM. Before the
    // list is mounted there is none, hence the null.
    getScrollElement: () => list.current?.closest<HTMLElement>('[data-slot=command-list]') ?? null,
    getItemKey: (index) => rowKey(listRows[index]),
  });
  const inSight = new Set(virtualizer.getVirtualItems().map(({ index }) => index));
  return (
    <div ref={list}>
      {listRows.map((row, index) => {
        if (!isSelectableListRow(row)) return <Heading key={rowKey(row)}>{row.label}</Heading>;
        // Tool and watch rows are always drawn in full; just the profile rows below are emptied
        // when out of sight. `isActive` is false throughout, since the menu does the marking.
        if (row.kind !== 'profile') return <Row key={rowKey(row)} {...props} row={row} isActive={false} />;
        const renderContent = inSight.has(index);
        // An emptied row is held at its last known size, otherwise the list would shrink and the
        // scroll position jump. A row with content gets no fixed height and is measured, so that
        // its natural size reaches the cache.
        const height = renderContent ? undefined : virtualizer.measurementsCache[index]?.size;
        return (
          <div
            key={rowKey(row)}
            ref={renderContent ? virtualizer.measureElement : undefined}
            data-index={index}
            style={{ height }}
          >
            <Row {...props} row={row} isActive={false} renderContent={renderContent} />
          </div>
        );
      })}
    </div>
  );
}

const Heading = ({ children, isFirst = false }: { children: ReactNode; isFirst?: boolean }) => (
  <p className={`px-2.5 pb-1 text-2xs text-muted-foreground ${isFirst ? '' : 'pt-2'}`}>{children}</p>
);

type RowProps = Pick<ResultsListProps, 'onSelect' | 'onSelectTool' | 'isMobile' | 'embedded'> & {
  row: SelectableListRow;
  isActive: boolean;
  renderContent?: boolean;
};

function Row({ row, onSelect, onSelectTool, isMobile, embedded, isActive, renderContent }: RowProps) {
  if (row.kind === 'tool') {
    return <ToolRow tool={row.tool} onSelect={onSelectTool} isMobile={isMobile} isActive={isActive} />;
  }
  const common = { onSelect, isMobile, isActive };
  if (row.kind === 'watch') {
    const { entry } = row;
    // The prefix and the month keep values distinct within the menu: `watch:au:202506` and
    // `profile:au` can stand in the same list. Outside a menu there is no value.
    const commandValue = embedded ? `watch:${entry.productUnd}:${entry.expiration}` : undefined;
    return <WatchRow {...common} entry={entry} commandValue={commandValue} />;
  }
  return (
    <ProfileRow
      {...common}
      profile={row.profile}
      selectedExpiration={row.expiration}
      commandValue={embedded ? `profile:${row.profile.productUnd}` : undefined}
      renderContent={renderContent}
    />
  );
}
