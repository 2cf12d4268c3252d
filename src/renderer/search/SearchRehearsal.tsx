import { startTransition, useEffect, useRef, useState } from 'react';
import { Dialog, DialogContent, DialogTitle } from '@/ui/Dialog';
import { SymbolCommandContent } from './SymbolCommandContent';
import { SymbolFilterContent } from './SymbolFilterContent';
import { tarvikSearchToolEntries } from './tool-entries';
import type { SymbolFilterData } from './use-symbol-filter-model';

const ignore = () => {};

/** After the products have come, the first page still has its own drawing to do. */
const PAGE_START_MS = 1000;

/** The search as it opens, then with the rows of a letter; more than once, as the browser compiles in stages. */
const QUERIES = ['', 'c', '', 'm', '', 'a', '', 's'];

/**
 * Draws the search unseen, one query at a time, when the window has nothing else to do: the first search would
 * otherwise wait for its code to be compiled.
 */
export function SearchRehearsal({ data }: { data: SymbolFilterData }) {
  const rest = useRef([...QUERIES]);
  const [query, setQuery] = useState<string>();
  const [pageStands, setPageStands] = useState(false);
  const hasProducts = data.profiles.length > 0;
  useEffect(() => {
    if (!hasProducts) return;
    const timer = setTimeout(() => setPageStands(true), PAGE_START_MS);
    return () => clearTimeout(timer);
  }, [hasProducts]);
  useEffect(() => {
    // It goes at once: an Escape that is meant for another dialog must not meet this one.
    if (query !== undefined) setQuery(undefined);
    if (!pageStands || query !== undefined) return;
    const request = requestIdleCallback(() => startTransition(() => setQuery(rest.current.shift())));
    return () => cancelIdleCallback(request);
  }, [pageStands, query]);
  if (query === undefined) return null;
  return (
    <Dialog open modal={false}>
      <DialogContent
        // No dialog to those who ask whether one is open.
        role="presentation"
        inert
        showCloseButton={false}
        aria-describedby={undefined}
        className="invisible max-w-190 animate-none! gap-0 p-0"
        onOpenAutoFocus={(event) => event.preventDefault()}
        onCloseAutoFocus={(event) => event.preventDefault()}
      >
        <DialogTitle>全局搜索</DialogTitle>
        <SymbolCommandContent
          initialQuery={query}
          data={data}
          onOpenChange={ignore}
          onSelectTool={ignore}
          toolEntries={tarvikSearchToolEntries}
          docEntries={[]}
          renderSymbolContent={(text, showFilters) => (
            <SymbolFilterContent
              data={data}
              onSelect={ignore}
              isMobile={false}
              embedded
              showFilters={showFilters}
              query={text}
            />
          )}
        />
      </DialogContent>
    </Dialog>
  );
}
