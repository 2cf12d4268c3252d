import { cn } from '@/ui/cn';
import { LineSvg } from '../../../ground/figures/sparkline/LineSvg';
import { usePriceVolatilityPreview } from '../../../ground/figures/sparkline/use-price-volatility-preview';

/** What the times below a line take. */
const TIME_ROOM = 14;

interface Props {
  /** Null as long as nobody knows it. */
  code: string | null;
  isRising: boolean;
  width: number;
  height: number;
  strokeWidth: number;
}

/** The day's prices and volatilities of a product in the tip of its bubble. */
export function TipTrend({ code, isRising, width, height, strokeWidth }: Props) {
  const { data, isFetching } = usePriceVolatilityPreview(code ? [code] : []);
  const prices = (code && data?.priceSeriesMap.get(code)) || [];
  if (!code || prices.length < 2) {
    const isLoading = !code || isFetching;
    return (
      <div
        className={cn('rounded-sm bg-secondary', isLoading && 'animate-pulse motion-reduce:animate-none')}
        style={{ width, height: height + TIME_ROOM }}
      />
    );
  }
  return (
    <LineSvg
      data={prices}
      indicatorData={data?.volatilitySeriesMap.get(code)}
      width={width}
      height={height}
      lineColor={isRising ? 'var(--zent-red)' : 'var(--zent-green)'}
      indicatorColor="var(--zent-purple)"
      strokeWidth={strokeWidth}
    />
  );
}
