import { useEffect, useRef } from 'react';

const STARTS = [0, 90, 180];

const GROWING: Keyframe[] = [
  { scale: 0.45, opacity: 0.72 },
  { scale: 2.3, opacity: 0 },
];

/** The last one stands at its full size for a moment before it goes. */
const LINGERING: Keyframe[] = [
  { scale: 0.45, opacity: 0.72 },
  { scale: 2.3, opacity: 0.72, offset: 0.78 },
  { scale: 2.3, opacity: 0 },
];

/** Plays once, when it is mounted: the widgets of the tab have turned to something else. */
export function LinkPulse() {
  const outlines = useRef<HTMLSpanElement>(null);
  useEffect(() => {
    STARTS.forEach((delay, index) => {
      const isLast = index === STARTS.length - 1;
      const timing = { delay, duration: isLast ? 900 : 700, easing: 'ease-out' };
      outlines.current?.children[index]?.animate?.(isLast ? LINGERING : GROWING, timing);
    });
  }, []);
  return (
    <span ref={outlines} aria-hidden="true" className="pointer-events-none absolute inset-1">
      {STARTS.map((start) => (
        <span key={start} className="absolute inset-0 rounded-xs border border-primary-ink opacity-0" />
      ))}
    </span>
  );
}
