import { cn } from '@/ui/cn';

/** Draws a number whose changed digits roll in. A digit is known by its distance from the decimal point. */
export function RollingDigits({ text, animated }: { text: string; animated: boolean }) {
  const point = text.includes('.') ? text.indexOf('.') : text.length;
  const digits = Array.from(text, (digit, index) => ({ digit, key: `${point - index}:${digit}` }));
  return (
    // A number too long for its container is drawn smaller: it never loses a digit. It stands in a line of normal
    // height, as the text of a field does, and so does not jump when the field gets the focus.
    <span
      className="leading-[normal] whitespace-nowrap"
      style={{ fontSize: `min(1em, 100cqw / ${text.length * 0.58})` }}
    >
      {digits.map(({ digit, key }) => (
        <span key={key} className={cn('inline-block', animated && 'animate-digit-in')}>
          {digit}
        </span>
      ))}
    </span>
  );
}
