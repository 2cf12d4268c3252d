import { memo, type PointerEvent } from 'react';
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import {
  getChartPositionProtectTitle,
  isChartPositionProtectUpward,
  PROTECT_LABELS,
  type ProtectKind,
} from './protection';

interface Props {
  netPosition: number;
  /** Why there is nothing to protect; undefined where there is. */
  disabledReason: string | undefined;
  /** The pointer is on the position's label. */
  isPointed: boolean;
  /** The one that is being dragged. */
  active: ProtectKind | undefined;
  onHover: (kind: ProtectKind | undefined) => void;
  onPress: (event: PointerEvent, kind: ProtectKind) => void;
}

const KINDS = ['take-profit', 'stop-loss'] as const;

function describe(kind: ProtectKind, netPosition: number): string {
  const way = isChartPositionProtectUpward(kind, netPosition) ? '向上' : '向下';
  const title = getChartPositionProtectTitle(kind, netPosition > 0);
  return `${way}拖动，设置${title}${kind === 'take-profit' ? '价格' : '触发价'}`;
}

/** Beside the position's label, while the pointer is there: each is dragged to the price that it stands for. */
export const ProtectButtons = memo(function ProtectButtons(props: Props) {
  const { netPosition, disabledReason, isPointed, active, onHover, onPress } = props;
  const isEnabled = disabledReason === undefined;
  return (
    <span
      title={disabledReason}
      className={cn(
        'absolute top-1/2 right-full flex -translate-y-1/2 gap-1 pr-2',
        !isPointed && !active && 'invisible group-focus-within/position:visible',
      )}
    >
      {KINDS.map((kind) => {
        const description = describe(kind, netPosition);
        const color = isChartPositionProtectUpward(kind, netPosition) ? 'text-zent-red' : 'text-zent-green';
        const button = (
          <button
            key={kind}
            type="button"
            disabled={!isEnabled}
            aria-label={isEnabled ? description : `拖动设置${PROTECT_LABELS[kind]}`}
            className={cn(
              'h-6 touch-none rounded-md border border-input bg-card px-1.5 text-2xs select-none disabled:opacity-45',
              isEnabled && ['cursor-grab hover:bg-accent active:cursor-grabbing', color],
              active === kind && 'border-current bg-accent font-semibold',
            )}
            onPointerEnter={() => isEnabled && onHover(kind)}
            onPointerLeave={() => onHover(undefined)}
            onPointerDown={(event) => onPress(event, kind)}
          >
            {PROTECT_LABELS[kind]}
          </button>
        );
        if (!isEnabled) return button;
        return (
          <Tooltip key={kind} {...(active === kind && { open: false })}>
            <TooltipTrigger asChild>{button}</TooltipTrigger>
            <TooltipContent>{description}</TooltipContent>
          </Tooltip>
        );
      })}
    </span>
  );
});
