import { SearchIcon } from 'lucide-react';
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { ComposedInput } from '@/ui/ComposedInput';
import { cn } from '@/ui/cn';
import { isComposing } from '@/ui/composition';
import { FilterChips } from './FilterChips';
import type { CatalogMode, OmnisearchMode } from './list-rows';
import { NoMatches } from './NoMatches';
import { OmnisearchEmptyState, type QuickChip } from './OmnisearchEmptyState';
import {
  CATALOG_MODES,
  getNextResultIndex,
  isSelectableListRow,
  keepResultIndex,
  OMNISEARCH_MODES,
} from './result-rows';
import { ResultsList } from './rows/ResultsList';
import { useSearchEnter } from './use-search-enter';
import { type SymbolFilterModelInput, useSymbolFilterModel } from './use-symbol-filter-model';
import { SymbolFilterWatchlistContext } from './watchlist-actions';

type SymbolFilterContentProps = Omit<SymbolFilterModelInput, 'variant' | 'externalQuery'> & {
  variant?: SymbolFilterModelInput['variant'];
  quickChips?: readonly QuickChip[];
  isMobile: boolean;
  /** Inside the search dialog, whose text field and command menu serve it. */
  embedded?: boolean;
  showFilters?: boolean;
  query?: string;
};

const toOptions = (modes: readonly { key: CatalogMode | OmnisearchMode; label: string }[]) =>
  modes.map(({ key, label }) => ({ value: key, label }));
const MODE_OPTIONS = { catalog: toOptions(CATALOG_MODES), omnisearch: toOptions(OMNISEARCH_MODES) };

/** The product picker: a text field, filters, and the rows that are left. */
export function SymbolFilterContent(props: SymbolFilterContentProps) {
  const { variant = 'catalog', quickChips = [], isMobile, embedded = false, showFilters = true } = props;
  const model = useSymbolFilterModel({ ...props, variant, externalQuery: props.query });
  const { mode, facet, query, facetOptions, listRows } = model;
  const input = useRef<HTMLInputElement>(null);
  useLayoutEffect(() => {
    if (!isMobile) input.current?.focus();
  }, [isMobile]);

  // A highlight belongs to one question; with the next one it is on the best match again.
  const question = [mode, facet, query].join('\n');
  const [highlight, setHighlight] = useState<{ question: string; index: number | null }>();
  const activeIndex =
    keepResultIndex(highlight?.question === question ? highlight.index : null, listRows) ??
    (query.trim() === '' ? null : getNextResultIndex(null, 'down', listRows));

  const pressEnter = useSearchEnter(question, props.data.profiles.length > 0, () => {
    const row = listRows[activeIndex ?? -1];
    if (row && isSelectableListRow(row)) model.activateResult(row);
  });
  function handleKeyDown(event: KeyboardEvent): void {
    pressEnter(event);
    if (isComposing(event) || (event.key !== 'ArrowDown' && event.key !== 'ArrowUp')) return;
    event.preventDefault();
    const index = getNextResultIndex(activeIndex, event.key === 'ArrowDown' ? 'down' : 'up', listRows);
    setHighlight({ question, index });
  }

  return (
    <SymbolFilterWatchlistContext value={model.watchlist}>
      <div
        className={cn(
          !embedded && 'flex flex-col overflow-hidden rounded-lg border border-input bg-popover shadow-float',
          !embedded && (isMobile ? 'h-full' : 'h-[calc(var(--window-height)*0.64)] max-h-155'),
        )}
      >
        {(!embedded || showFilters) && (
          <div className={cn('flex shrink-0 flex-col gap-1.5 border-b', embedded ? 'px-2 pb-2' : 'p-2')}>
            {!embedded && (
              <span className="flex h-9 items-center gap-2 px-1.5">
                <SearchIcon className="size-4 shrink-0 text-muted-foreground" />
                <ComposedInput
                  ref={input}
                  aria-label="搜索品种"
                  placeholder={
                    variant === 'catalog' ? '搜索 品种 / 拼音 / code' : '搜索 品种 / 拼音 / 代码 / 工具'
                  }
                  className="h-full flex-1 bg-transparent text-sm outline-hidden"
                  value={query}
                  onChange={(event) => model.setQuery(event.target.value)}
                  onKeyDown={handleKeyDown}
                />
              </span>
            )}
            <FilterChips
              label="范围"
              options={MODE_OPTIONS[variant]}
              value={mode}
              onChange={model.handleModeChange}
              isMobile={isMobile}
            />
            {facetOptions.length > 0 && (
              <FilterChips
                label="筛选"
                size="facet"
                options={facetOptions}
                value={facet}
                onChange={model.setFacet}
                isMobile={isMobile}
              />
            )}
          </div>
        )}
        {variant === 'omnisearch' && query.trim() === '' ? (
          <OmnisearchEmptyState quickChips={quickChips} onSelectChip={model.handleSelectTool} />
        ) : listRows.length === 0 ? (
          <NoMatches ofWatchlist={mode === 'watch'} />
        ) : (
          <ResultsList
            listRows={listRows}
            activeIndex={activeIndex}
            onSelect={props.onSelect && model.handleSelect}
            onSelectTool={model.handleSelectTool}
            isMobile={isMobile}
            embedded={embedded}
          />
        )}
      </div>
    </SymbolFilterWatchlistContext>
  );
}
