import { createContext, type ReactNode, use, useCallback, useMemo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { Sentiment } from '@/strategy-core/definitions/categories';
import { sentimentToTarget, targetToSentiment } from '@/strategy-core/optimizer/targets';
import type { OptimizerMarket } from './optimizer-market';
import { filterResults, runOptimization } from './propose-strategies';
import { type OptimizerLayout, useChoice, type View } from './use-choice';
import { useOptimizerMarket } from './use-optimizer-market';

interface Inputs {
  profile: ProductProfile;
  /** YYYYMM */
  expiration: string;
  layout: OptimizerLayout;
}

function useOptimizer({ profile, expiration, layout }: Inputs) {
  const month = `${profile.productUnd}${expiration}`;
  const { market, ...source } = useOptimizerMarket(profile, expiration);
  const [{ mix, view }, change] = useChoice(layout);
  const { sentiment: chosen, typedTarget }: View =
    view?.month === month ? view : { month, sentiment: Sentiment.Bullish };
  // The price may have passed what the user typed.
  const sentiment =
    market && typedTarget !== undefined && chosen !== Sentiment.Directional
      ? targetToSentiment(market.underlying, typedTarget, market.series)
      : chosen;
  const targetPrice = typedTarget ?? (market && getUsualTarget(market, sentiment));

  const search = useMemo(
    () => searchMarket(market, sentiment, targetPrice),
    [market, sentiment, targetPrice],
  );
  const results = useMemo(() => search.records && filterResults(search.records, mix), [search, mix]);
  const last = market?.underlying.quote.last;
  const chartTarget = useMemo(() => {
    if (last === undefined || targetPrice === undefined) return 0;
    return sentiment === Sentiment.Directional ? [last - targetPrice, last + targetPrice] : targetPrice;
  }, [sentiment, last, targetPrice]);

  return {
    ...source,
    error: source.error ?? search.error,
    underlyingInstrument: market?.underlying,
    series: market?.series,
    sentiment,
    /** A price; where a large move either way is expected, how large. */
    targetPrice,
    chartTarget,
    mix,
    results,
    /** A view brings its own target. */
    onSentimentChange: (next: Sentiment) => change({ view: { month, sentiment: next } }),
    onTargetChange(next: number): void {
      if (!market) return;
      const isMove = sentiment === Sentiment.Directional;
      const implied = isMove ? sentiment : targetToSentiment(market.underlying, next, market.series);
      change({ view: { month, sentiment: implied, typedTarget: next } });
    },
    onMixChange: useCallback((next: number) => change({ mix: next }), [change]),
  };
}

/** As it is shown: the profits of the strategies are those at this very price. */
function getUsualTarget({ underlying, series }: OptimizerMarket, sentiment: Sentiment): number {
  const { priceFormat } = underlying.profile;
  return priceFormat.parse(priceFormat.format(sentimentToTarget(underlying, sentiment, series)));
}

/** A market that the engine can't work with must not take the page away. */
function searchMarket(
  market: OptimizerMarket | undefined,
  sentiment: Sentiment,
  targetPrice: number | undefined,
): { records?: ReturnType<typeof runOptimization>; error?: Error } {
  if (!market || targetPrice === undefined) return {};
  try {
    return { records: runOptimization(market, sentiment, targetPrice) };
  } catch (error) {
    console.error('策略优选失败:', error);
    return { error: error instanceof Error ? error : new Error(String(error)) };
  }
}

type Optimizer = ReturnType<typeof useOptimizer>;

const OptimizerContext = createContext<Optimizer | null>(null);

/** Searches a month's options for the strategies that fit the user's view of the market. */
export const OptimizerProvider = ({ children, ...inputs }: Inputs & { children: ReactNode }) => (
  <OptimizerContext value={useOptimizer(inputs)}>{children}</OptimizerContext>
);

export function useOptimizerContext(): Optimizer {
  const optimizer = use(OptimizerContext);
  if (!optimizer) throw new Error('useOptimizerContext must be used within OptimizerProvider');
  return optimizer;
}
