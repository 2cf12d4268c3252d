import { XIcon } from 'lucide-react';
import { memo } from 'react';
import { NumberInput, ORDER_QUANTITY_QUICK_VALUES } from '@/components/number-input/NumberInput';
import type { MarginPreviewLegResult } from '@/ctp-trading/requests/margin-preview';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import type { LegGreeks } from '../figures/cash-greeks';
import { formatMarginAmount } from '../figures/margin-preview';
import { positiveInteger, type TicketCapabilities, type TicketLeg } from '../ticket/ticket-draft';
import { formatSignedOrderTicketPrice } from '../ticket/ticket-prices';
import { WITHOUT_SCROLLING } from './focus-ticket';
import { LegGreeksLine } from './LegGreeksLine';
import { TicketPriceInput } from './TicketPriceInput';
import { TicketQuotes } from './TicketQuotes';

interface Props {
  leg: TicketLeg;
  /** 买入开仓 */
  sideText: string;
  isStrategy: boolean;
  capabilities: TicketCapabilities;
  disabled: boolean;
  greeks?: LegGreeks | undefined;
  margin?: MarginPreviewLegResult | undefined;
  onChange: (legId: string, patch: Partial<TicketLeg>) => void;
  onRemove: (legId: string) => void;
}

/** One contract of a ticket: what is done with it, at what price, and what the market says. */
export const TicketLegRow = memo(function TicketLegRow(props: Props) {
  const { leg, sideText, isStrategy, capabilities, disabled, greeks, margin, onChange, onRemove } = props;
  const color = leg.side === 'buy' ? 'text-up' : 'text-down';
  const signedPrice = leg.side === 'buy' ? -leg.price : leg.price;
  const hasMargin = margin?.available === true && margin.totalMargin !== 0;
  return (
    <div
      className={cn(
        'items-center gap-2',
        isStrategy ? 'grid grid-cols-[minmax(140px,1fr)_96px_96px_20px]' : 'flex',
      )}
    >
      <div className="flex min-w-0 flex-1 items-center gap-2">
        {capabilities.editLegRatioQuantity && (
          <div className="w-14 shrink-0">
            <NumberInput
              aria-label={`${leg.label} 比例`}
              className="h-7"
              value={leg.ratioQuantity}
              min={1}
              step={1}
              disabled={disabled}
              onChange={(ratio) => onChange(leg.id, { ratioQuantity: positiveInteger(ratio) })}
              {...(isStrategy && { quickValues: ORDER_QUANTITY_QUICK_VALUES })}
            />
          </div>
        )}
        <div className="min-w-0">
          <div className={cn('min-w-0', isStrategy && 'flex items-baseline gap-1.5')}>
            <div className={cn('shrink-0 font-semibold', color)}>{sideText}</div>
            <div className="truncate font-semibold" title={leg.label}>
              {leg.label}
            </div>
          </div>
          {/* A name alone does not tell contracts apart for certain. */}
          {leg.label !== leg.instrumentId && (
            <div className="truncate text-2xs text-muted-foreground">{leg.instrumentId}</div>
          )}
          {leg.kind === 'option' && <LegGreeksLine greeks={greeks} />}
          {isStrategy && (
            <div className="text-2xs text-muted-foreground">
              预估保证金 {hasMargin ? formatMarginAmount(margin.totalMargin) : '--'}
            </div>
          )}
        </div>
      </div>
      {capabilities.editLegPrice ? (
        <div className={isStrategy ? '' : 'w-28 shrink-0'}>
          <TicketPriceInput
            leg={leg}
            isStrategy={isStrategy}
            disabled={disabled}
            onChange={(price) => onChange(leg.id, { price })}
          />
        </div>
      ) : (
        <span className={cn('text-right tabular-nums', color)}>
          {formatSignedOrderTicketPrice(signedPrice, leg.priceStep)}
        </span>
      )}
      <TicketQuotes
        instrumentId={leg.instrumentId}
        priceStep={leg.priceStep}
        productClass={leg.productClass}
      />
      {isStrategy && capabilities.removeLegs && (
        <Button
          size="icon-mini"
          variant="ghost"
          title="移除"
          disabled={disabled}
          onClick={({ currentTarget }) => {
            // The button goes with its leg: the keys stay with the ticket.
            currentTarget.closest<HTMLElement>('[role="dialog"]')?.focus(WITHOUT_SCROLLING);
            onRemove(leg.id);
          }}
        >
          <XIcon />
        </Button>
      )}
    </div>
  );
});
