import { type ComponentProps, type ElementType, useEffect, useRef, useState } from 'react';
import { cn } from '@/ui/cn';

type AutoResizeTextProps = Omit<ComponentProps<'div'>, 'ref'> & {
  maxFontSize?: number;
  minFontSize?: number;
  step?: number;
  fontUnit?: string;
  ellipsis?: boolean;
  multiline?: boolean;
  maxLines?: number;
  as?: ElementType;
};

/** Shrinks its text step by step until it fits the box. The box must be a block. */
export function AutoResizeText({
  children,
  maxFontSize = 16,
  minFontSize = 8,
  step = 0.5,
  fontUnit = 'px',
  ellipsis = true,
  multiline = false,
  maxLines = 1,
  as: Container = 'div',
  className,
  ...props
}: AutoResizeTextProps) {
  const box = useRef<HTMLElement>(null);
  const text = useRef<HTMLSpanElement>(null);
  const [fontSize, setFontSize] = useState(maxFontSize);
  // A text of several pieces comes as a new list with every drawing.
  const wording = Array.isArray(children) ? children.join('') : children;

  // biome-ignore lint/correctness/useExhaustiveDependencies: another text wants another fit
  useEffect(() => {
    const container = box.current;
    const content = text.current;
    if (!container || !content) return;

    const overflows = (size: number): boolean => {
      if (!multiline) return content.scrollWidth > container.clientWidth;
      const lineHeight = Number.parseFloat(getComputedStyle(content).lineHeight) || size * 1.2;
      return content.scrollHeight > lineHeight * maxLines;
    };
    const fit = () => {
      let size = maxFontSize;
      content.style.fontSize = `${size}${fontUnit}`;
      while (size > minFontSize && overflows(size)) {
        size = Math.max(size - step, minFontSize);
        content.style.fontSize = `${size}${fontUnit}`;
      }
      setFontSize(size);
    };

    let frame = requestAnimationFrame(fit);
    const observer = new ResizeObserver(() => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(fit);
    });
    observer.observe(container);
    return () => {
      cancelAnimationFrame(frame);
      observer.disconnect();
    };
  }, [wording, maxFontSize, minFontSize, step, fontUnit, multiline, maxLines]);

  return (
    <Container
      ref={box}
      className={cn('w-full min-w-0', !multiline && 'overflow-hidden', className)}
      {...props}
    >
      <span
        ref={text}
        className={cn(
          'w-full overflow-hidden',
          multiline
            ? 'line-clamp-(--max-lines) leading-[1.2] wrap-break-word'
            : 'block leading-[2] whitespace-nowrap',
          !multiline && ellipsis && 'text-ellipsis',
        )}
        style={{ fontSize: `${fontSize}${fontUnit}`, ['--max-lines' as string]: maxLines }}
      >
        {children}
      </span>
    </Container>
  );
}
