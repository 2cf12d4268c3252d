import type { MouseEvent, PointerEvent } from 'react';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';

const SIDES = [
  { side: 'buy', label: '买', name: '买入当前合约', color: 'text-up hover:bg-up-soft hover:text-up' },
  { side: 'sell', label: '卖', name: '卖出当前合约', color: 'text-down hover:bg-down-soft hover:text-down' },
] as const;

export interface TradeSideButtonsProps {
  onSideClick: (event: MouseEvent<HTMLButtonElement>, side: OrderSide) => void;
  onSidePointerDown?: (event: PointerEvent<HTMLButtonElement>, side: OrderSide) => void;
  disabledSides?: Partial<Record<OrderSide, boolean>>;
  className?: string;
  buttonClassName?: string;
}

export function TradeSideButtons({
  onSideClick,
  onSidePointerDown,
  disabledSides,
  className,
  buttonClassName,
}: TradeSideButtonsProps) {
  return (
    <span className={cn('inline-flex items-center gap-0.5', className)}>
      {SIDES.map(({ side, label, name, color }) => {
        const isDisabled = disabledSides?.[side] ?? false;
        return (
          <Button
            key={side}
            variant="ghost"
            size="mini"
            aria-label={name}
            disabled={isDisabled}
            className={cn('font-semibold', isDisabled ? 'text-muted-foreground' : color, buttonClassName)}
            onClick={(event) => onSideClick(event, side)}
            onPointerDown={(event) => onSidePointerDown?.(event, side)}
          >
            {label}
          </Button>
        );
      })}
    </span>
  );
}
