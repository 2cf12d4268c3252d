/*
 * Shows a small price and volatility chart for one symbol. The symbol is first resolved to a
 * preview code through the product profiles, and the code then drives the query for the lines.
 */
import { cn } from '@/ui/cn';
import { LineSvg } from '../../market-parts/sparkline/LineSvg';
import { usePriceVolatilityPreview } from '../../market-parts/sparkline/use-price-volatility-preview';
import { useProductProfilesQuery } from '../../products/product-runtime';
import { resolveOiPreviewCode } from './preview-code';

const CHART_H = 44;
/**
 * Added to the placeholder's height, which makes it 58 pixels.
 */
const TIME_ROOM = 14;

interface Props {
  symbol: string;
  isRising: boolean;
  width: number;
}

/** The day's prices and volatilities of a product with options. */
export function TipTrend({ symbol, isRising, width }: Props) {
  const profiles = useProductProfilesQuery();
  const code = resolveOiPreviewCode(symbol, profiles.data ?? []);
  // Hooks cannot be skipped, so without a code the query gets an empty list.
  const { data, isFetching } = usePriceVolatilityPreview(code ? [code] : []);
  // While the profiles are pending a missing code proves nothing yet, so the placeholder shows
  // instead.
  if (!code && !profiles.isPending) return null;
  const prices = (code && data?.priceSeriesMap.get(code)) || [];
  // A line needs two points. The placeholder pulses only while something is loading and stays
  // still when the day has too few prices.
  if (prices.length < 2) {
    const isLoading = profiles.isPending || isFetching;
    return (
      <div
        className={cn('rounded-sm bg-secondary', isLoading && 'animate-pulse motion-reduce:animate-none')}
        style={{ width, height: CHART_H + TIME_ROOM }}
      />
    );
  }
  return (
    <LineSvg
      data={prices}
      indicatorData={code ? data?.volatilitySeriesMap.get(code) : undefined}
      width={width}
      height={CHART_H}
      lineColor={isRising ? 'var(--zent-red)' : 'var(--zent-green)'}
      indicatorColor="var(--zent-purple)"
      strokeWidth={1.2}
    />
  );
}
