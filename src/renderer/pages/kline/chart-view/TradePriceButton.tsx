import type { ReactNode } from 'react';
import { formatNumber } from '@/shared-core/format/numbers';
import { getTickPrecision } from '@/shared-core/format/prices';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { Button } from '@/ui/Button';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

interface ButtonProps {
  side: OrderSide;
  instrumentId: string;
  onClick: () => void;
  children: ReactNode;
}

export function TradePriceButton({ side, instrumentId, onClick, children }: ButtonProps) {
  const color = getColorByNumberSign(side === 'buy' ? 1 : -1);
  const label = side === 'buy' ? '买入' : '卖出';
  return (
    <Tooltip>
      {/* The chart may slide under a resting pointer: a click counts only for the button that was pointed at. */}
      <span data-moving-row className="grid">
        <TooltipTrigger asChild>
          <Button
            variant="outline"
            size="mini"
            aria-label={`${label} ${instrumentId}`}
            className="text-xs font-semibold tabular-nums"
            style={{ color }}
            onClick={onClick}
          >
            {children}
          </Button>
        </TooltipTrigger>
      </span>
      <TooltipContent>
        <span style={{ color }}>{label}</span> {instrumentId}
      </TooltipContent>
    </Tooltip>
  );
}

/** With the decimals of the price's step. */
export function TradePriceValue({ price, priceTick }: { price: number | undefined; priceTick: number }) {
  const decimals = getTickPrecision(priceTick) ?? 4;
  return price === undefined ? '--' : formatNumber(price, decimals, decimals);
}
