/*
 * Draws the glyph of an event kind as a hidden, decorative SVG. Lines and fills use currentColor,
 * so the colour comes from the caller's style or from the surrounding text.
 */
import type { CSSProperties } from 'react';
import { eventKindGlyph } from '../records/event-kinds';

interface Props {
  kind: string;
  className?: string;
  style?: CSSProperties;
}

/** The same shape as on the chart. */
export function EventKindIcon({ kind, className, style }: Props) {
  // Rotation turns about the middle of the viewBox: with a viewBox of 24 the centre is 12, 12.
  // Paths are keyed by their d, so it must be unique within a glyph.
  const { viewBox, size, elements, rotateDeg } = eventKindGlyph(kind);
  return (
    <svg
      width={size}
      height={size}
      viewBox={`0 0 ${viewBox} ${viewBox}`}
      className={className}
      style={style}
      aria-hidden="true"
      focusable="false"
    >
      <g transform={rotateDeg ? `rotate(${rotateDeg} ${viewBox / 2} ${viewBox / 2})` : undefined}>
        {elements.map(({ d, stroke = true, fill = false, strokeWidth = 2 }) => (
          <path
            key={d}
            d={d}
            stroke={stroke ? 'currentColor' : 'none'}
            fill={fill ? 'currentColor' : 'none'}
            strokeWidth={strokeWidth}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
        ))}
      </g>
    </svg>
  );
}
