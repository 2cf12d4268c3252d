import { TriangleAlertIcon } from 'lucide-react';
import type { ComponentProps } from 'react';
import { cn } from '@/ui/cn';
import { getOptionWarningMessage } from '../legs/option-warnings';
import type { PlacedLabel } from './place-labels';
import { STRIKE_SELECTOR_CONSTANTS } from './strike-layout';

interface Props extends Omit<ComponentProps<'button'>, 'children'> {
  label: PlacedLabel;
  /** YYMM, where the leg is of another month than the page. */
  expirationLabel?: string;
}

/** Between the levels of labels that stand above each other. */
const LEVEL_HEIGHT = 17;
const EDGE_DISTANCE = 8;
const DISTANCE = 30;

/** From the ruler's top: bought legs stand above it, sold ones below; at its ends they lean on its middle. */
function getTop({ item, edge, level }: PlacedLabel): number {
  const { LABEL_EDGE_STACK_PX, RULER_HEIGHT } = STRIKE_SELECTOR_CONSTANTS;
  const isFree = edge === 'none';
  const distance = isFree ? DISTANCE + level * LEVEL_HEIGHT : EDGE_DISTANCE + level * LABEL_EDGE_STACK_PX;
  if (item.isLong) return (isFree ? 0 : RULER_HEIGHT / 2) - distance;
  return (isFree ? RULER_HEIGHT : RULER_HEIGHT / 2) + distance;
}

/** An option leg at its strike, by which it is dragged to others. */
export function OptionLabel({ label, expirationLabel, className, style, ...props }: Props) {
  const { item, edge, level, stackCount } = label;
  const { isCall, isLong, strike } = item;
  const warning = getOptionWarningMessage(item);
  const isFree = edge === 'none';
  // Free labels hang on their outer edge, so that those of one level are in line; pinned ones on the ruler's middle.
  const hangsFromTop = isFree === isLong;
  const color = isCall ? 'bg-buy' : 'bg-sell';
  return (
    <button
      type="button"
      title={warning || undefined}
      {...props}
      className={cn(
        'group/label absolute flex -translate-x-1/2 cursor-grab touch-none flex-col items-center text-2xs leading-none select-none',
        'active:cursor-grabbing focus-visible:outline-offset-2',
        !hangsFromTop && '-translate-y-full',
        isFree ? 'z-1 hover:z-3 hover:scale-105' : 'z-2 scale-90',
        className,
      )}
      style={{ left: label.x, top: getTop(label), ...style }}
    >
      <span
        className={cn(
          'pointer-events-none relative flex h-4 items-center gap-0.5 rounded-xs px-1 text-on-fill',
          color,
        )}
      >
        {edge === 'left' && <Arrow className="-left-1.5 rotate-90" color={color} />}
        <b className="tabular-nums">
          {strike}
          {isCall ? 'C' : 'P'}
        </b>
        {warning && <TriangleAlertIcon aria-hidden="true" className="size-2.5 text-yellow-bright" />}
        {edge === 'right' && <Arrow className="-right-1.5 -rotate-90" color={color} />}
        <Tag className={cn('right-full', isLong ? '-top-1.5' : '-bottom-1.5')}>
          x{!isLong && '-'}
          {stackCount || 1}
        </Tag>
        {expirationLabel && (
          <Tag className={cn('left-full', isLong ? '-top-1.5' : '-bottom-1.5')}>{expirationLabel}</Tag>
        )}
      </span>
      {isFree && (
        <span
          aria-hidden="true"
          className={cn('pointer-events-none absolute w-px', color, isLong ? 'top-4' : 'bottom-4')}
          style={{ height: DISTANCE - 16 + level * LEVEL_HEIGHT }}
        />
      )}
    </button>
  );
}

const Arrow = ({ className, color }: { className: string; color: string }) => (
  <span
    aria-hidden="true"
    className={cn('absolute h-1.5 w-2 [clip-path:polygon(0_0,100%_0,50%_100%)]', color, className)}
  />
);

const Tag = ({ className, children }: ComponentProps<'span'>) => (
  <span
    className={cn(
      'absolute -mx-1.5 rounded-xs bg-neutral-fill px-0.5 text-[0.5625rem] leading-3 whitespace-nowrap text-on-fill',
      className,
    )}
  >
    {children}
  </span>
);
