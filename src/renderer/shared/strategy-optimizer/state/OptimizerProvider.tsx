import { createContext, type ReactNode, use, useMemo, useState } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { Sentiment } from '@/strategy-core/definitions/categories';
import { sentimentToTarget, targetToSentiment } from '@/strategy-core/optimizer/targets';
import type { OptimizerMarket } from './optimizer-market';
import { filterResults, runOptimization } from './propose-strategies';
import { useOptimizerMarket } from './use-optimizer-market';

/** What the user expects of one month's underlying. */
interface View {
  readonly month: string;
  readonly sentiment: Sentiment;
  /** A target that the user typed stays; any other follows the market. */
  readonly typedTarget?: number;
}

const FIRST_MIX = 50;

interface Inputs {
  profile: ProductProfile;
  /** YYYYMM */
  expiration: string;
}

function useOptimizer({ profile, expiration }: Inputs) {
  const month = `${profile.productUnd}${expiration}`;
  const { market, ...source } = useOptimizerMarket(profile, expiration);
  const [mix, onMixChange] = useState(FIRST_MIX);
  const [lastView, setView] = useState<View>();
  const { sentiment, typedTarget }: View =
    lastView?.month === month ? lastView : { month, sentiment: Sentiment.Bullish };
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
    onSentimentChange: (next: Sentiment) => setView({ month, sentiment: next }),
    onTargetChange(next: number): void {
      const isMove = sentiment === Sentiment.Directional;
      if (market)
        setView({
          month,
          sentiment: isMove ? sentiment : targetToSentiment(market.underlying, next, market.series),
          typedTarget: next,
        });
    },
    onMixChange,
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
