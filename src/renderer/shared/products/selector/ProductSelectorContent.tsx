import { useQuery } from '@tanstack/react-query';
import { SearchIcon } from 'lucide-react';
import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { referenceQueries } from '@/http/reference/reference-queries';
import { getFrontMonthExp } from '@/shared-core/products/product-expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { ComposedInput } from '@/ui/ComposedInput';
import { useSearchEnter } from '../../search/use-search-enter';
import {
  buildExchangeFacets,
  buildSectorFacets,
  type Facet,
  listProducts,
  toExchangeLabels,
} from './list-products';
import { ProductFacets } from './ProductFacets';
import { ProductVirtualList } from './ProductVirtualList';
import { isProductSelected, type ProductChoice } from './product-choice';
import { ResizeCorner } from './ResizeCorner';
import type { SelectorSize } from './resize-selector';

type ContentProps = {
  profiles: readonly ProductProfile[];
  choice: ProductChoice;
  listHeight: number;
  onPick: (profile: ProductProfile, expiration: string | null, byKey: boolean) => void;
  /** Told of each size while the corner is dragged, and of null when the size has been stored. */
  onResize: (size: SelectorSize | null) => void;
};

const ALL: Facet = { key: 'sector', value: null };

/** Lives as long as the selector is open: each time it begins with an empty search. */
export function ProductSelectorContent({ profiles, choice, listHeight, onPick, onResize }: ContentProps) {
  const [query, setQuery] = useState('');
  const [facet, setFacet] = useState(ALL);
  const exchangeOptions = useQuery(referenceQueries.filters()).data?.exchangeOptions;
  const input = useRef<HTMLInputElement>(null);
  useLayoutEffect(() => input.current?.select(), []);

  const offered = useMemo(() => profiles.filter(({ isETF }) => !isETF), [profiles]);
  const exchangeLabels = useMemo(() => toExchangeLabels(exchangeOptions ?? []), [exchangeOptions]);
  const facets = useMemo(
    () => ({ sector: buildSectorFacets(offered), exchange: buildExchangeFacets(offered, exchangeLabels) }),
    [offered, exchangeLabels],
  );
  // As it was on opening: a product must not jump away while its months are being picked.
  // biome-ignore lint/correctness/useExhaustiveDependencies: later choices don't count
  const chosen = useMemo(
    () => new Set(offered.filter((profile) => isProductSelected(profile, choice))),
    [offered],
  );
  const listed = useMemo(
    () =>
      listProducts({
        profiles: offered,
        facet,
        query,
        exchangeLabels,
        isSelected: (profile) => chosen.has(profile),
      }),
    [offered, facet, query, exchangeLabels, chosen],
  );

  const question = [facet.key, facet.value, query].join('\n');
  const pickFront = (profile: ProductProfile, byKey: boolean) =>
    onPick(profile, getFrontMonthExp(profile), byKey);
  // Without a text nothing is meant: the first one is then the product on show, whose month would turn.
  const pickFirst = useSearchEnter(question, profiles.length > 0, () => {
    if (listed[0] && query.trim() !== '') pickFront(listed[0], true);
  });

  return (
    // In a low window the list gives way, not the search.
    <div className="flex max-h-[calc(var(--room-height)-2px)] flex-col">
      <span className="flex h-9 shrink-0 items-center gap-2 border-b px-3">
        <SearchIcon className="size-3.5 shrink-0 text-muted-foreground" />
        <ComposedInput
          ref={input}
          aria-label="搜索标的"
          placeholder="搜索标的名称或代码..."
          className="h-full min-w-0 flex-1 bg-transparent text-xs outline-hidden"
          value={query}
          onChange={(event) => setQuery(event.target.value)}
          onKeyDown={pickFirst}
        />
      </span>
      {(facets.sector.length > 1 || facets.exchange.length > 1) && (
        <ProductFacets options={facets[facet.key]} facet={facet} onChange={setFacet} />
      )}
      <ProductVirtualList
        // Another question starts at the top of its list.
        key={question}
        profiles={listed}
        choice={choice}
        height={listHeight}
        onPick={onPick}
        onPickFront={pickFront}
      />
      <ResizeCorner onResize={onResize} />
    </div>
  );
}
