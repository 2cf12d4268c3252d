import { type ReactNode, useMemo, useRef, useState } from 'react';
import { Command, CommandGroup, CommandInput, CommandList } from '@/ui/Command';
import { useProductProfilesQuery } from '../products/product-runtime';
import type { SearchDocEntry } from './doc-entries';
import { FilterChips } from './FilterChips';
import { FoundPage } from './FoundPage';
import { Hint } from './Hint';
import { OmnisearchEmptyState } from './OmnisearchEmptyState';
import { SCOPES, type SearchScopeId } from './scopes';
import { isDocResult, type SearchResult, searchSymbols } from './search-symbols';
import type { SearchToolEntry } from './tool-entries';
import { takeMarkedItem, useMarkedItem } from './use-marked-item';
import { useSearchEnter } from './use-search-enter';
import type { SymbolFilterData } from './use-symbol-filter-model';

export type SymbolCommandContentProps = {
  data: SymbolFilterData;
  onOpenChange: (open: boolean) => void;
  onSelectTool: (href: string) => void;
  onSelectDoc?: (doc: SearchDocEntry) => void;
  toolEntries: readonly SearchToolEntry[];
  docEntries: readonly SearchDocEntry[];
  /** The product part of the results, whose rows are items of this menu. */
  renderSymbolContent: (query: string, showFilters: boolean) => ReactNode;
};

const SCOPE_OPTIONS = [
  { value: '', label: '全部' },
  ...SCOPES.map(({ id, label }) => ({ value: id, label })),
] as const;

/** The first page of each entry of the navigation. */
const toQuickChips = (tools: readonly SearchToolEntry[]) =>
  [...new Map(tools.toReversed().map(({ group, href }) => [group, href]))]
    .map(([label, path]) => ({ label, path }))
    .reverse();

/** The body of the search dialog: products, pages and teaching documents by one text. */
export function SymbolCommandContent(props: SymbolCommandContentProps) {
  const { data, onOpenChange, onSelectTool, onSelectDoc, toolEntries, docEntries } = props;
  const [query, setQuery] = useState('');
  const [scope, setScope] = useState<SearchScopeId | ''>('');
  const input = useRef<HTMLInputElement>(null);
  const list = useRef<HTMLDivElement>(null);
  const [marked, setMarked] = useMarkedItem(list);
  const term = query.trim().toLowerCase();
  const idle = term === '' && scope === '';
  const showsProducts = !idle && (scope === '' || scope === 'profile');
  const isWithoutProducts = data.profiles.length === 0;
  const { isError: hasNoCatalogue } = useProductProfilesQuery();
  // As long as the products are to come, Enter would open a page in place of the product that is meant.
  const waits = showsProducts && isWithoutProducts && !hasNoCatalogue;
  const question = [scope, hasNoCatalogue, term].join(':');
  const pressKey = useSearchEnter(question, !waits, () => takeMarkedItem(list.current));

  const results = useMemo(
    () => searchSymbols(data.profiles, toolEntries, docEntries, query, scope || undefined),
    [data.profiles, toolEntries, docEntries, query, scope],
  );
  const hasProducts = results.some(({ kind }) => kind === 'profile');

  function choose(result: SearchResult): void {
    if (isDocResult(result) && onSelectDoc) onSelectDoc(result.doc);
    else if (isDocResult(result)) onSelectTool(result.doc.href);
    else if (result.kind === 'tool') onSelectTool(result.tool.href);
    onOpenChange(false);
  }

  return (
    <Command
      label="全局搜索"
      shouldFilter={false}
      value={marked}
      onValueChange={setMarked}
      onKeyDown={pressKey}
      className="**:data-[slot=command-input-wrapper]:h-12 **:data-[slot=command-input-wrapper]:px-4"
    >
      <CommandInput
        ref={input}
        onValueChange={setQuery}
        placeholder={SCOPES.find(({ id }) => id === scope)?.hint ?? '搜索 品种 / 拼音 / 代码 / 工具'}
        className="text-base"
      />
      <div className="px-2 py-2">
        <FilterChips
          label="搜索范围"
          options={SCOPE_OPTIONS}
          value={scope}
          isMobile={false}
          onChange={(next) => {
            setScope(next);
            input.current?.focus();
          }}
        />
      </div>
      <CommandList ref={list} className="h-[min(26rem,56vh)] max-h-none border-t p-1.5">
        {idle && (
          <OmnisearchEmptyState
            quickChips={toQuickChips(toolEntries)}
            onSelectChip={(path) => {
              onSelectTool(path);
              onOpenChange(false);
            }}
          />
        )}
        {showsProducts &&
          (hasProducts || results.length === 0 || isWithoutProducts) &&
          props.renderSymbolContent(query, scope === 'profile' && term === '')}
        {!waits &&
          SCOPES.map(({ id, label, icon }) => {
            const found = id === 'profile' ? [] : results.filter(({ kind }) => kind === id);
            if (found.length === 0) return null;
            return (
              <CommandGroup key={id} heading={scope === id ? undefined : label}>
                {found.map((result) => (
                  <FoundPage
                    key={result.id}
                    result={result}
                    term={term}
                    fallbackIcon={icon}
                    showsGroup={scope === ''}
                    onChoose={choose}
                  />
                ))}
              </CommandGroup>
            );
          })}
        {!idle && !showsProducts && results.length === 0 && (
          <p className="m-2 rounded-md border border-dashed px-4 py-8 text-center text-muted-foreground">
            暂无匹配结果
          </p>
        )}
      </CommandList>
      <footer className="flex h-9 shrink-0 items-center gap-4 border-t px-4 text-2xs text-muted-foreground">
        <Hint label="选择" keys={['↑', '↓']} />
        <Hint label="打开" keys={['Enter']} />
        <Hint label="关闭" keys={['Esc']} />
      </footer>
    </Command>
  );
}
