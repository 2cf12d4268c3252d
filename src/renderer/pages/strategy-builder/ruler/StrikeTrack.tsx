import { type KeyboardEvent, memo, useState } from 'react';
import { cn } from '@/ui/cn';
import {
  calculateVisibleMainTicks,
  findClosestStrike,
  getTrackPosition,
  type StrikeSelectorLayout,
} from './strike-layout';

export interface StrikeInterest {
  strike: number;
  calls: number;
  puts: number;
}

interface Props {
  layout: StrikeSelectorLayout;
  /** With the open interest of their options. */
  strikes: readonly StrikeInterest[];
  /** Where figures can be read, from the track's left end. */
  from: number;
  to: number;
  /** The strike that the keys begin with. */
  centre: number;
  onPointAt: (strike: StrikeInterest['strike'], element: HTMLElement) => void;
  onLeave: () => void;
  onOpen: (strike: StrikeInterest['strike'], element: HTMLElement) => void;
  /** Brings a strike into sight. */
  onReveal: (strike: number) => void;
}

const BAR_HEIGHT = 22;

/** The strikes of the ruler, each the door to a new leg. It stays as it is while legs move. */
export const StrikeTrack = memo(function StrikeTrack({ layout, strikes, from, to, centre, ...props }: Props) {
  const [focused, setFocused] = useState<number>();
  const values = strikes.map(({ strike }) => strike);
  const labelled = calculateVisibleMainTicks(values, layout);
  const isReadable = (strike: number) => {
    const x = getTrackPosition(layout, strike);
    return x >= from && x <= to;
  };
  const most = Math.max(1, ...strikes.flatMap(({ calls, puts }) => [calls, puts]));
  const entry =
    focused !== undefined && values.includes(focused) ? focused : findClosestStrike(values, centre);

  const onKeyDown = ({ key, currentTarget }: KeyboardEvent<HTMLButtonElement>) => {
    const next =
      key === 'ArrowRight'
        ? currentTarget.nextElementSibling
        : key === 'ArrowLeft' && currentTarget.previousElementSibling;
    if (next instanceof HTMLButtonElement) next.focus({ preventScroll: true });
  };
  return strikes.map(({ strike, calls, puts }) => (
    <button
      key={strike}
      type="button"
      aria-label={`在行权价 ${strike} 添加期权`}
      tabIndex={strike === entry ? 0 : -1}
      className="group/strike absolute inset-y-0 w-4 -translate-x-1/2"
      style={{ left: getTrackPosition(layout, strike) }}
      onPointerEnter={({ currentTarget }) => props.onPointAt(strike, currentTarget)}
      onPointerLeave={props.onLeave}
      onClick={({ currentTarget }) => props.onOpen(strike, currentTarget)}
      onFocus={() => {
        setFocused(strike);
        props.onReveal(strike);
      }}
      onKeyDown={onKeyDown}
    >
      <Bar className="right-1/2 bg-(--oi-call)" height={(calls / most) * BAR_HEIGHT} />
      <Bar className="left-1/2 bg-(--oi-put)" height={(puts / most) * BAR_HEIGHT} />
      <span
        className={cn(
          'absolute bottom-3 left-1/2 w-px -translate-x-1/2 bg-muted-foreground group-hover/strike:bg-foreground',
          labelled.has(strike) ? 'h-1.5' : 'h-1',
        )}
      />
      {labelled.has(strike) && isReadable(strike) && (
        <span className="absolute bottom-0 left-1/2 -translate-x-1/2 text-2xs leading-3 text-muted-foreground tabular-nums group-hover/strike:text-foreground">
          {strike}
        </span>
      )}
    </button>
  ));
});

const Bar = ({ className, height }: { className: string; height: number }) => (
  <span className={cn('absolute bottom-3 w-1.5 opacity-40', className)} style={{ height }} />
);
