import { CheckIcon } from 'lucide-react';
import { useRef } from 'react';
import { formatNumber } from '@/shared-core/format/numbers';
import { formatOptionQuoteColumn } from '@/shared-core/quotes/quote-data';
import { isValidVol } from '@/shared-core/quotes/volatility';
import { cn } from '@/ui/cn';
import type { VolatilityExpiryData } from '../../market-parts/smile/expiry-data';
import type { PickedLegs } from '../../order-tickets/chain-order/picked-legs';
import { selectedUnderlyingSide } from '../legs/leg-marks';
import type { OptionLegClick, UnderlyingLegClick } from '../legs/picked-legs';
import type { OptionChainModelSource, OptionType } from '../model/chain-model';
import { useChainValue } from '../model/use-chain-value';
import { FloatingTooltip, TradeSideText } from '../table/FloatingTooltip';
import { LiveUnderlyingButton } from '../table/LiveUnderlyingRow';
import { type IvPoint, volatilityAt } from './iv-points';
import { useSmileChart } from './use-smile-chart';

interface PriceSteps {
  optionPricePrecision: number;
  optionMinimumPriceMove: number;
  underlyingPricePrecision: number;
  underlyingMinimumPriceMove: number;
}

interface Props {
  source: OptionChainModelSource;
  expiration: string;
  /** The month's smile of the trading day before. */
  yesterday: VolatilityExpiryData | null;
  steps: PriceSteps;
  picked: PickedLegs;
  onToggleOptionLeg: (click: OptionLegClick) => void;
  onToggleUnderlyingLeg: (click: UnderlyingLegClick) => void;
  onSelectInstrument?: (instrumentId: string) => void;
  /** For hosts that show the history of an option. */
  onOpenTimeSeries?: (strike: number, optionType: OptionType) => void;
  className?: string;
}

/** A live month as a smile in which every bid and ask is a button. */
export function InteractiveOptionChainChart({ source, expiration, steps, picked, ...props }: Props) {
  const chartRef = useRef<HTMLDivElement>(null);
  const underlyingRef = useRef<HTMLDivElement>(null);
  const { markers, hovered } = useSmileChart({
    chartRef,
    underlyingRef,
    source,
    expiration,
    yesterday: props.yesterday,
    optionLegs: picked.optionLegs,
    onClick: (click) => {
      if (click.kind === 'option') return props.onToggleOptionLeg(click.selection);
      props.onOpenTimeSeries?.(click.strike, click.optionType);
      if (click.instrumentId) props.onSelectInstrument?.(click.instrumentId);
    },
  });
  const underlying = {
    source,
    underlyingPricePrecision: steps.underlyingPricePrecision,
    underlyingMinimumPriceMove: steps.underlyingMinimumPriceMove,
    selectedUnderlyingSide: selectedUnderlyingSide(picked.underlyingLegs, expiration),
    onToggleUnderlyingLeg: props.onToggleUnderlyingLeg,
  };
  return (
    <div className={cn('relative size-full overflow-hidden [container-type:size]', props.className)}>
      <div ref={chartRef} className="size-full" />
      <div
        ref={underlyingRef}
        className="invisible absolute top-12 flex -translate-x-1/2 gap-1 [@container(max-height:10rem)]:top-0.5 [@container(max-height:6rem)]:hidden"
      >
        {/* They follow the price sideways: a click counts only for the one that was pointed at. */}
        <span data-moving-row>
          <LiveUnderlyingButton type="bid" {...underlying} />
        </span>
        <span data-moving-row>
          <LiveUnderlyingButton type="ask" {...underlying} />
        </span>
      </div>
      {markers.map(({ key, x, y }) => (
        <span
          key={key}
          className="pointer-events-none absolute grid size-4 -translate-1/2 place-items-center rounded-full bg-primary text-primary-foreground"
          style={{ left: x, top: y }}
        >
          <CheckIcon className="size-3" aria-hidden="true" />
        </span>
      ))}
      <FloatingTooltip position={hovered?.position}>
        {hovered && <HoveredQuote point={hovered.point} source={source} steps={steps} />}
      </FloatingTooltip>
    </div>
  );
}

/** What a click would trade, at the price of this moment. */
function HoveredQuote({ point, source, steps }: Pick<Props, 'source' | 'steps'> & { point: IvPoint }) {
  const { id, priceType, optionType } = point;
  const text = useChainValue(source, (chain) => {
    const quote = chain?.quotesByCode.get(id);
    if (!quote) return '';
    const { optionPricePrecision, optionMinimumPriceMove } = steps;
    const column = { key: priceType };
    const price = formatOptionQuoteColumn(
      quote[priceType],
      column,
      optionPricePrecision,
      optionMinimumPriceMove,
    );
    const volatility = volatilityAt(quote, priceType);
    return isValidVol(volatility) ? `${price} · ${formatNumber(volatility, 2, 2)}%` : price;
  });
  return (
    <>
      <TradeSideText
        side={priceType}
        // In the colour of its triangle.
        contract={<span className={optionType === 'C' ? 'text-up' : 'text-down'}>{id}</span>}
      />{' '}
      <span className="font-medium tabular-nums">{text}</span>
    </>
  );
}
