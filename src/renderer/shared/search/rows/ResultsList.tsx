import { useLayoutEffect, useRef } from 'react';
import { isSelectableListRow, type SymbolListRow } from '../result-rows';
import { ResultRow, RowHeading, type RowProps, rowKey } from './ResultRow';
import { useRowVirtualizer } from './use-row-virtualizer';

type ResultsListProps = Pick<RowProps, 'onSelect' | 'onSelectTool' | 'isMobile' | 'embedded'> & {
  listRows: readonly SymbolListRow[];
  activeIndex: number | null;
};

/** What a search has found; a command menu around it scrolls its rows itself. */
export function ResultsList(props: ResultsListProps) {
  return props.embedded ? <EmbeddedRows {...props} /> : <ScrollingRows {...props} />;
}

function ScrollingRows(props: ResultsListProps) {
  const { listRows, activeIndex, isMobile } = props;
  const scroller = useRef<HTMLDivElement>(null);
  const virtualizer = useRowVirtualizer(listRows, {
    isMobile,
    embedded: false,
    getScrollElement: () => scroller.current,
    getItemKey: (index) => rowKey(listRows[index]),
  });
  useLayoutEffect(() => {
    if (activeIndex !== null) virtualizer.scrollToIndex(activeIndex, { align: 'auto' });
  }, [activeIndex, virtualizer]);

  const inSight = virtualizer.getVirtualItems();
  const paddingTop = inSight[0]?.start ?? 0;
  const paddingBottom = virtualizer.getTotalSize() - (inSight.at(-1)?.end ?? 0);
  return (
    <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto p-2">
      <div style={{ paddingTop, paddingBottom }}>
        {inSight.map(({ index, key }) => {
          const row = listRows[index];
          if (!row) return null;
          const selectable = isSelectableListRow(row);
          return (
            <div
              key={key}
              ref={virtualizer.measureElement}
              data-index={index}
              className={selectable ? 'pb-2' : undefined}
            >
              {selectable ? (
                <ResultRow {...props} row={row} isActive={index === activeIndex} />
              ) : (
                <RowHeading isFirst={index === 0}>{row.label}</RowHeading>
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
    getScrollElement: () => list.current?.closest<HTMLElement>('[data-slot=command-list]') ?? null,
    getItemKey: (index) => rowKey(listRows[index]),
  });
  const inSight = new Set(virtualizer.getVirtualItems().map(({ index }) => index));
  return (
    <div ref={list}>
      {listRows.map((row, index) => {
        if (!isSelectableListRow(row)) return <RowHeading key={rowKey(row)}>{row.label}</RowHeading>;
        if (row.kind !== 'profile')
          return <ResultRow key={rowKey(row)} {...props} row={row} isActive={false} />;
        const renderContent = inSight.has(index);
        const height = renderContent ? undefined : virtualizer.measurementsCache[index]?.size;
        return (
          <div
            key={rowKey(row)}
            ref={renderContent ? virtualizer.measureElement : undefined}
            data-index={index}
            style={{ height }}
          >
            <ResultRow {...props} row={row} isActive={false} renderContent={renderContent} />
          </div>
        );
      })}
    </div>
  );
}
