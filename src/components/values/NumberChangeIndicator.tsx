import { useEffect, useState } from 'react';
import { formatNumber } from '@/shared-core/format/numbers';
import { cn } from '@/ui/cn';
import { forgetNumber, nextNumberChange, rememberNumber } from './number-change';

type NumberChangeIndicatorProps = {
  value: unknown;
  precision?: number;
  customFormatter?: (value: number) => string;
  increaseColor?: string;
  decreaseColor?: string;
  showChangeIndicator?: boolean;
  /** How long the colours take to change, in ms. */
  animationDuration?: number;
  separateDecimal?: boolean;
  /** A stable id lets the change survive the cell. */
  id?: string;
  className?: string;
  digitClassName?: string;
};

function specialText(value: number): string | undefined {
  if (Number.isNaN(value)) return 'NaN';
  if (value === 0) return '0';
  return Number.isFinite(value) ? undefined : '∞';
}

const randomId = () =>
  `number-indicator-${Array.from({ length: 9 }, () => Math.floor(Math.random() * 36).toString(36)).join('')}`;

/** A live number whose digits take the colour of the rise or fall that last changed them. */
export function NumberChangeIndicator({
  value,
  precision = 2,
  customFormatter,
  increaseColor = 'text-zent-red',
  decreaseColor = 'text-zent-green',
  showChangeIndicator = false,
  animationDuration = 300,
  separateDecimal = false,
  id,
  className,
  digitClassName,
}: NumberChangeIndicatorProps) {
  const number = Number(value);
  const format = customFormatter ?? ((shown: number) => formatNumber(shown, precision));

  const [instance] = useState(() => ({ id: id || randomId(), isNamed: Boolean(id) }));
  const next = (from: Parameters<typeof nextNumberChange>[0]) =>
    nextNumberChange(from, number, instance.id, format);
  const [change, setChange] = useState(() =>
    next({ direction: undefined, changedFrom: Number.POSITIVE_INFINITY }),
  );
  if (!Object.is(change.value, number)) setChange(next(change));

  useEffect(() => rememberNumber(instance.id, number), [instance, number]);
  useEffect(
    () => () => {
      if (!instance.isNamed) forgetNumber(instance.id);
    },
    [instance],
  );

  const special = specialText(number);
  if (special) {
    return (
      <span data-instance-id={instance.id} className={className}>
        {special}
      </span>
    );
  }

  const text = format(number);
  const point = text.indexOf('.');
  const colour = change.direction === 'up' ? increaseColor : decreaseColor;
  const digits = Array.from(text, (digit, place) => ({ digit, place }));
  return (
    <span data-instance-id={instance.id} className={className}>
      {digits.map(({ digit, place }) => (
        <span
          key={place}
          className={cn(
            'transition-colors',
            digitClassName,
            place >= change.changedFrom && colour,
            separateDecimal && point >= 0 && place > point && 'opacity-80',
          )}
          style={{ transitionDuration: `${animationDuration}ms` }}
        >
          {digit}
        </span>
      ))}
      {showChangeIndicator && change.direction && change.changedFrom < text.length && (
        <span data-arrow="" className={cn('ml-0.5 text-[0.8em]', colour)}>
          {change.direction === 'up' ? '↑' : '↓'}
        </span>
      )}
    </span>
  );
}
