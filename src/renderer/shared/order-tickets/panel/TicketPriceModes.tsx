import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import { roundPriceToTick } from '@/shared-core/format/prices';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { listedCombinationLegs } from '../../trading/instruments/combination-legs';
import { useCombinationDisplayQuote } from '../../trading/instruments/use-combination-display-quote';
import { useCtpTradingState } from '../../trading/provider/hooks';
import {
  PRICE_MODE_MATCH_ORDER,
  PRICE_MODE_OPTIONS,
  resolveTicketPriceModePrice,
} from '../prices/price-modes';
import type { TicketLeg } from '../ticket/ticket-draft';

interface Props {
  leg: TicketLeg;
  picked: PriceMode | undefined;
  disabled: boolean;
  onPick: (mode: PriceMode, price: number) => void;
}

/**
 * Takes the price from the market. Lit is a way in which the market gives the ticket's price at this moment: the
 * market moves on, the price stays. Where several give the same, it is the one that was pressed.
 */
export function TicketPriceModes({ leg, picked, disabled, onPick }: Props) {
  const { side, priceStep, productClass = '', price } = leg;
  const id = leg.instrumentId.trim();
  const instruments = useCtpTradingState((state) => state.instruments);
  const legs = listedCombinationLegs(id, indexInstruments(instruments));
  const market = useCombinationDisplayQuote(id, legs, productClass, true);
  const prices = new Map(
    PRICE_MODE_OPTIONS.map(({ value }) => {
      const quoted = resolveTicketPriceModePrice(side, value, market, priceStep, productClass);
      return [value, quoted === undefined ? undefined : roundPriceToTick(quoted, priceStep)];
    }),
  );
  const isCurrent = (mode: PriceMode) => prices.get(mode) === price;
  const current = picked && isCurrent(picked) ? picked : PRICE_MODE_MATCH_ORDER.find(isCurrent);
  return (
    <fieldset aria-label="价格来源" className="grid grid-cols-4 gap-1">
      {PRICE_MODE_OPTIONS.map(({ value, label }) => {
        const quoted = prices.get(value);
        return (
          <Button
            key={value}
            size="mini"
            variant="ghost"
            aria-pressed={value === current}
            disabled={disabled || quoted === undefined}
            className={cn('bg-muted', value === current && 'bg-primary-soft text-primary-ink')}
            onClick={() => quoted !== undefined && onPick(value, quoted)}
          >
            {label}
          </Button>
        );
      })}
    </fieldset>
  );
}
