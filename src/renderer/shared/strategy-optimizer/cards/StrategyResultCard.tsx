import { type MouseEvent, memo } from 'react';
import { currencyOf } from '@/shared-core/format/currency';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { Sentiment } from '@/strategy-core/definitions/categories';
import type { Equity } from '@/strategy-core/instruments/equity';
import type { OptionSeries } from '@/strategy-core/instruments/option-series';
import { OutputType } from '@/strategy-core/strategy/output-type';
import { useNavigation } from '../../../ground/navigation/navigation';
import { TradeOptionsButton } from '../../activity-sidebar/TradeOptionsButton';
import type { ChartTarget } from '../../payoff/chart/price-range';
import { StrategyChart } from '../../payoff/chart/StrategyChart';
import type { Proposal } from '../state/propose-strategies';
import { buildStrategyCardViewModel } from './card-view-model';
import { calculateInlineRange } from './inline-range';
import { Metric } from './Metric';
import { buildOrderLegsFromStrategyResult, type OrderLegs } from './order-legs';
import { usePressed } from './use-pressed';

interface Props {
  result: Proposal;
  /** A price, or two for a move either way. */
  chartTarget: ChartTarget;
  series: OptionSeries;
  underlyingInstrument: Equity;
  sentiment: Sentiment;
  targetPrice: number;
  activeProfile: ProductProfile;
  /** YYYYMM */
  activeExpiration: string;
  /** Takes the strategy's contracts into an order; without it the trade button leads to the builder. */
  onTrade?: (legs: OrderLegs) => void;
  /** In pixels. */
  width: number;
}

const CHART_HEIGHT = 150;
/** What the card's padding and border take. */
const FRAME_WIDTH = 26;

/** The colour in the lightness of a text: the worst is too dark for a dark card, the middle too light for a light one. */
const asInk = (color: string) =>
  `light-dark(oklch(from ${color} min(l, 0.5) c h), oklch(from ${color} max(l, 0.66) c h))`;

/** A strategy that suits the user's view: what it consists of, what it may bring and cost. */
export const StrategyResultCard = memo(function StrategyResultCard({ result, onTrade, ...props }: Props) {
  const { activeProfile, activeExpiration } = props;
  const { strategy } = result;
  const { push } = useNavigation();
  const card = buildStrategyCardViewModel(result, activeProfile, activeExpiration);
  const pressed = usePressed({ strategy, url: card.strategyBuilderUrl });

  const openBuilder = (event: MouseEvent) => push(pressed.read(event).url);
  const trade = (event: MouseEvent) => {
    const legs = buildOrderLegsFromStrategyResult(pressed.read(event).strategy, props);
    if (legs) onTrade?.(legs);
  };
  return (
    // New prices may bring another card under a resting pointer.
    <article
      data-moving-row
      className="group flex min-w-0 flex-col gap-2 rounded-lg border bg-card p-3 transition-shadow hover:shadow-raised"
      onPointerDownCapture={pressed.onPointerDown}
    >
      <header className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <button
            type="button"
            title={card.strategyName}
            className="max-w-full truncate text-sm font-semibold group-hover:text-primary-ink hover:underline"
            onClick={openBuilder}
          >
            {card.strategyName}
          </button>
          <p className="flex flex-wrap gap-x-2 text-muted-foreground">
            {card.strategyInstructions.map((instruction) => (
              <span key={instruction}>{instruction}</span>
            ))}
          </p>
        </div>
        <TradeOptionsButton
          text="交易"
          className="h-7 w-auto text-xs"
          callback={onTrade ? trade : openBuilder}
        />
      </header>
      <div className="mt-auto grid grid-cols-3 gap-2">
        <Metric value={card.maxLoss} label="最大亏损" color="var(--zent-green)" />
        <Metric value={card.profit} label="预期盈亏" color="var(--zent-red)" />
        <Metric value={card.chanceOfProfit} label="胜率%" color={asInk(card.chanceColor)} />
      </div>
      <div style={{ height: CHART_HEIGHT }}>
        <StrategyChart
          strategy={strategy}
          outputType={OutputType.ProfitLoss}
          currency={currencyOf(activeProfile)}
          dte={0}
          target={props.chartTarget}
          range={calculateInlineRange({ ...props, breakevens: result.breakevens })}
          containerWidth={props.width - FRAME_WIDTH}
          containerHeight={CHART_HEIGHT}
        />
      </div>
    </article>
  );
});
