/*
 * Shows the symbol selectors for desktop and mobile, a filter for following contract months, and a
 * help drawer, all on local sample data. The product profiles are normalized once at module level,
 * and useSampleData wraps them together with an in-memory watchlist in the shape the search
 * components expect. Selector and FollowMonths each call that hook, so every sample has a
 * watchlist of its own. The query client around them has its queries disabled.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { useState } from 'react';
import { teachingDocs } from '@/renderer/ground/help/documents/teaching-docs';
import { TeachingMarkdownHelpDrawer } from '@/renderer/ground/help/drawer/TeachingMarkdownHelpDrawer';
import { SymbolCatalogFilter } from '@/renderer/shared/search/SymbolCatalogFilter';
import { DesktopSymbolSelector } from '@/renderer/shared/search/selector/DesktopSymbolSelector';
import { MobileSymbolSelector } from '@/renderer/shared/search/selector/MobileSymbolSelector';
import type { SymbolFilterData } from '@/renderer/shared/search/use-symbol-filter-model';
import { normalizeProductProfile } from '@/shared-core/products/product-profile';
import { Button } from '@/ui/Button';
import { ScaledPage } from '@/ui/ScaledPage';
import { Sample } from '../Sample';

/**
 * Every product shares these expirations. The front month below and the one first shown in
 * Selector, 202606, are both in this list.
 */
const MONTHS = ['202605', '202606', '202607', '202609', '202611', '202701'].map((exp) => ({ exp }));
const PRODUCTS = [
  ['CU', '沪铜', 'MT', 'SHFE'],
  ['AU', '沪金', 'MT', 'SHFE'],
  ['M', '豆粕', 'AG', 'DCE'],
  ['SR', '白糖', 'AG', 'CZCE'],
  ['IF', '沪深300', 'EQ', 'CFFEX'],
  ['SC', '原油', 'EN', 'INE'],
].flatMap(([code, name, sector, exchange]) => {
  const profile = normalizeProductProfile({
    symbol: `OPT_${code}`,
    product_und: code,
    product_alias: name,
    sector,
    exchange,
    exps: MONTHS,
    front_exp: '202606',
  });
  // The normalizer may return nothing for a product. Returning an empty array lets flatMap drop
  // it, so PRODUCTS holds profiles only.
  return profile ? [profile] : [];
});

function useSampleData(): SymbolFilterData {
  const [items, setItems] = useState<SymbolFilterData['watchlistItems']>([]);
  // The result follows the order of the two keys, sectors first. The Set reduces products that
  // share a value to one option and keeps the order of first appearance, so the two SHFE metals
  // add a single exchange.
  const [sectors, exchanges] = (['sector', 'exchange'] as const).map((key) =>
    [...new Set(PRODUCTS.map((product) => product[key]))].map((value) => ({
      icon: value,
      label: value,
      value,
    })),
  );
  return {
    profiles: PRODUCTS,
    sectorOptions: sectors ?? [],
    exchangeOptions: exchanges ?? [],
    watchlistItems: items,
    isAuthenticated: true,
    // Stands in for a stored watchlist: it adds the fields a saved record would carry and spreads
    // them last, so they win over equal names in the item. It is async because the components
    // expect a promise.
    addWatchlistItem: async (item) => {
      const rest = { id: Date.now(), group_id: 1, sort_order: 0, created_at: '', updated_at: '' };
      // The updater form builds on the latest list, so two additions in quick succession are both
      // kept.
      setItems((all) => [...all, { ...item, ...rest }]);
    },
    // Matches by symbol and not by id, so every entry with that symbol goes; an unknown symbol
    // changes nothing.
    removeWatchlistItem: async (symbol) => setItems((all) => all.filter((item) => item.symbol !== symbol)),
  };
}

/**
 * Both forms take the same props, so only the component is swapped. The state keeps the product
 * code, and the profile is looked up from it on each render.
 */
function Selector({ isMobile = false }) {
  const data = useSampleData();
  const [shown, setShown] = useState({ productUnd: 'CU', expiration: '202606' });
  const Form = isMobile ? MobileSymbolSelector : DesktopSymbolSelector;
  return (
    <Form
      data={data}
      activeProfile={PRODUCTS.find(({ productUnd }) => productUnd === shown.productUnd)}
      currentExpiration={shown.expiration}
      onSelect={setShown}
    />
  );
}

/**
 * The open state lives here because the filter is controlled: it reports changes through
 * onOpenChange and shows what it is given.
 */
function FollowMonths() {
  const data = useSampleData();
  const [open, setOpen] = useState(false);
  const trigger = (
    <Button size="xs" variant="outline">
      添加自选
    </Button>
  );
  return (
    <SymbolCatalogFilter
      data={data}
      presentation="popover"
      open={open}
      onOpenChange={setOpen}
      trigger={trigger}
    />
  );
}

/** Nothing is fetched here. */
const queries = new QueryClient({ defaultOptions: { queries: { enabled: false } } });

function Content() {
  return (
    <QueryClientProvider client={queries}>
      {[0.75, 1, 1.5].map((scale) => (
        <Sample key={scale} label={`Product of a page at ${scale * 100} %`}>
          <div className="h-16 w-80">
            <ScaledPage scale={scale}>
              <Selector />
            </ScaledPage>
          </div>
        </Sample>
      ))}
      <Sample label="In a small window">
        <Selector isMobile />
      </Sample>
      <Sample label="Months to follow">
        <FollowMonths />
      </Sample>
      <Sample label="Help of a page">
        <TeachingMarkdownHelpDrawer
          title="隐含波动率"
          markdown={`隐波是什么，怎样看。\n## 计算\n${teachingDocs.impliedVolatility}\n## 预期波动线\n${teachingDocs.expectedMove}`}
          sectionIdPrefix="kit-help-"
        />
      </Sample>
    </QueryClientProvider>
  );
}

export const section = { title: 'Search', Content };
