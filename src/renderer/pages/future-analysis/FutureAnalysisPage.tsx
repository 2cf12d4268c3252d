/*
 * Puts together the page of one product: its title, the daily chart, the term structure and the
 * warehouse receipts. The code from the address is first matched to a known product, and the
 * queries run on the result. One term structure query feeds both the daily card and the term card,
 * and also gives the title its front month.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import { marketQueries } from '@/http/market/market-queries';
import { isEtfProduct } from '@/shared-core/products/product-profile';
import { DocumentTitle } from '../../ground/navigation/DocumentTitle';
import { useFutureProductProfiles, useProductRuntime } from '../../shared/products/product-runtime';
import { DailyKlineCard } from './DailyKlineCard';
import { FutureTermCard } from './FutureTermCard';
import { readMonths } from './months';
import { ProductTitle } from './ProductTitle';
import { ReceiptCards } from './ReceiptCards';

/** One product's futures: the days of a month, the prices from month to month, and the stocks behind them. */
export function FutureAnalysisPage({ code: typed }: { code: string }) {
  const { profiles, productUnd: sharedProduct, select } = useProductRuntime();
  // Products without options are looked up in this second list.
  const futures = useFutureProductProfiles().data;
  // An address that somebody has typed may have small letters.
  const isMeant = ({ productUnd }: { productUnd: string }) =>
    productUnd.toLowerCase() === typed.toLowerCase();
  // Typing 'cu' finds the product 'CU'. A code that neither list knows, or does not know yet, is
  // used as typed, so the queries can start before the lists are here.
  const code = (profiles.find(isMeant) ?? futures?.find(isMeant))?.productUnd ?? typed;
  const receipts = useQuery(marketQueries.warehouseHistory(code));
  // An empty code asks for nothing.
  const termStructure = useQuery({ ...marketQueries.futureTermStructure(code, true), enabled: code !== '' });
  const isOfCode = ({ productUnd }: { productUnd: string }) => productUnd === code;
  const withOptions = profiles.find(isOfCode);
  // Other pages go on with it.
  useEffect(() => {
    // Only a product with options becomes the shared one. The comparison ends the effect's work
    // once the selection has taken hold; without it each run would select again.
    if (withOptions && withOptions.productUnd !== sharedProduct) select(withOptions, null);
  }, [withOptions, sharedProduct, select]);
  // Undefined for an unknown code: the page then shows the bare code as its heading, and the cards
  // get no price decimals.
  const profile = withOptions ?? futures?.find(isOfCode);
  const priceDecimals = profile?.underlyingPricePrecision;
  const isEtf = profile !== undefined && isEtfProduct(profile);
  // Receipts that are already here stay on screen when a refresh fails, with a notice above them.
  // The boundary takes their place only while there is neither a success nor any data.
  return (
    <main className="@container flex min-h-full flex-col">
      <DocumentTitle code={code} activeProfile={profile} />
      <div className="sticky top-0 z-20 border-b bg-background px-3 py-1.5">
        {profile ? (
          <ProductTitle
            profile={profile}
            frontMonth={withOptions && readMonths(termStructure.data).frontMonth}
          />
        ) : (
          <h1 className="flex h-8 items-center text-base font-semibold">{code}</h1>
        )}
      </div>
      {receipts.isRefetchError && (
        <FailedRefreshNotice
          text="仓单刷新失败，"
          since={receipts.dataUpdatedAt}
          onRetry={receipts.refetch}
        />
      )}
      {isEtf && (
        <p className="border-b bg-muted px-3 py-1.5 text-xs text-muted-foreground">
          {profile.productAlias} 没有期货，各到期月显示的是基金价格。查看期货请在上方选择其他品种。
        </p>
      )}
      <div className="grid flex-1 auto-rows-[minmax(24rem,1fr)] gap-2.5 p-3 @5xl:grid-cols-2">
        <DailyKlineCard code={code} isEtf={isEtf} priceDecimals={priceDecimals} query={termStructure} />
        <FutureTermCard query={termStructure} priceDecimals={priceDecimals} />
        {receipts.isSuccess || receipts.data ? (
          <ReceiptCards data={receipts.data ?? {}} />
        ) : (
          <QueryStateBoundary query={receipts} className="@5xl:col-span-2">
            {() => null}
          </QueryStateBoundary>
        )}
      </div>
    </main>
  );
}
