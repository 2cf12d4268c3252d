import { cn } from '@/ui';

/** Draws a number whose changed digits roll in. A digit is known by its distance from the decimal point. */
export function RollingDigits({ text, animated }: { text: string; animated: boolean }) {
  const point = text.includes('.') ? text.indexOf('.') : text.length;
  return [...text].map((digit, index) => (
    <span key={`${point - index}:${digit}`} className={cn('inline-block', animated && 'animate-digit-in')}>
      {digit}
    </span>
  ));
}
