import { XIcon } from 'lucide-react';
import { memo, type ReactNode, useState } from 'react';
import { formatNumber } from '@/shared-core/format/numbers';
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { LiveQuote } from '../../../../shared/trading/quotes/LiveQuote';
import { CHART_LABEL, LABEL_LOOK, LABEL_PLACE } from '../order-look';
import type { PositionSummary } from './position-summary';

interface Props {
  y: number;
  position: PositionSummary;
  /** Why it can't be closed here; undefined when it can. */
  refusal: string | undefined;
  onClose: () => void;
  /** The pointer has come or gone. */
  onPoint: (isThere: boolean) => void;
  children: ReactNode;
}

const signColor = (value: number) =>
  value > 0 ? 'text-zent-red' : value < 0 ? 'text-zent-green' : 'text-muted-foreground';

/** Lots and profit of a position, and the button that ends it. */
export function PositionLabel({ y, position, refusal, onClose, onPoint, children }: Props) {
  const { netPosition, floatingProfit } = position;
  const amount = floatingProfit === null ? null : formatNumber(floatingProfit, 2, 2);
  const side = netPosition > 0 ? '净多' : '净空';
  const profit = amount === null ? '不可用' : `${amount}元`;
  // Another amount must not push the buttons away from the pointer.
  const [leastWidth, setLeastWidth] = useState<number>();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is a part of a form
    <div
      {...CHART_LABEL}
      role="group"
      aria-label={`${side}${Math.abs(netPosition)}手，浮动盈亏${profit}`}
      style={{ top: y, minWidth: leastWidth }}
      onPointerEnter={({ currentTarget }) => {
        setLeastWidth(currentTarget.offsetWidth);
        onPoint(true);
      }}
      onPointerLeave={() => {
        setLeastWidth(undefined);
        onPoint(false);
      }}
      className={cn(
        ...[LABEL_PLACE, LABEL_LOOK, 'group/position pointer-events-auto gap-1.5 border-input pr-0'],
        // A profit of five digits takes no more room than none at all.
        'min-w-31 max-w-44',
      )}
    >
      {children}
      <span className={cn('font-semibold', signColor(netPosition))}>
        {netPosition > 0 && '+'}
        {netPosition}
      </span>
      <span className="h-3 w-px bg-border" />
      <LiveQuote
        instrumentId={position.instrumentId}
        className={cn('flex-1 truncate', signColor(floatingProfit ?? 0))}
      >
        {floatingProfit !== null && floatingProfit !== 0 && (floatingProfit > 0 ? '▲' : '▼')}¥{amount ?? '--'}
      </LiveQuote>
      <PositionCloseButton refusal={refusal} onClose={onClose} />
    </div>
  );
}

const PositionCloseButton = memo(function PositionCloseButton(props: Pick<Props, 'refusal' | 'onClose'>) {
  const { refusal, onClose } = props;
  const text = refusal ?? '平仓';
  return (
    <Tooltip>
      <TooltipTrigger asChild>
        <button
          type="button"
          aria-label={text}
          aria-disabled={refusal !== undefined}
          className="flex h-full items-center border-l px-1 hover:bg-accent aria-disabled:opacity-45"
          onClick={() => refusal === undefined && onClose()}
        >
          <XIcon className="size-3" />
        </button>
      </TooltipTrigger>
      <TooltipContent>{text}</TooltipContent>
    </Tooltip>
  );
});
