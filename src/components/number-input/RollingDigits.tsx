import { cn } from '@/ui';

/** Draws a number whose changed digits roll in. A digit is known by its distance from the decimal point. */
export function RollingDigits({ text, animated }: { text: string; animated: boolean }) {
  const point = text.includes('.') ? text.indexOf('.') : text.length;
  const digits = Array.from(text, (digit, index) => ({ digit, key: `${point - index}:${digit}` }));
  return digits.map(({ digit, key }) => (
    <span key={key} className={cn('inline-block', animated && 'animate-digit-in')}>
      {digit}
    </span>
  ));
}
