/*
 * Draws a fixed sample of the account summary as an SVG, one row per entry of a table, with the
 * label on the left and the figure aligned to the right edge.
 */
import type { ComponentProps } from 'react';

/**
 * The labels serve as React keys, so they must differ. An entry without a color takes the
 * surrounding text color.
 */
const ROWS = [
  { label: '账户权益', figure: '148,415.03' },
  { label: '可用资金', figure: '112,630.50' },
  { label: '持仓盈亏', figure: '+1,286.40', color: 'var(--preview-gain)' },
  { label: '风险度', figure: '18.42%' },
];
/**
 * Four rows of 20 fill the height of 80 exactly; a fifth would need a lower height.
 */
const ROW_HEIGHT = 20;

/** The account summary in the widget catalogue. */
export function SvgAccountSummaryPreview(props: ComponentProps<'svg'>) {
  // The props are spread last, so a caller can replace the size, the label or the font.
  return (
    <svg
      width={164}
      height={80}
      viewBox="0 0 164 80"
      role="img"
      aria-label="账户摘要"
      fontFamily="var(--font-sans)"
      {...props}
    >
      {ROWS.map(({ label, figure, color = 'currentColor' }, row) => {
        // Row 2 starts at 40, with its separator there and its text on the baseline at 52. The
        // first row has no line above it.
        const top = row * ROW_HEIGHT;
        return (
          <g key={label}>
            {row > 0 && (
              <line
                x2={164}
                y1={top}
                y2={top}
                stroke="var(--muted-foreground)"
                strokeWidth={0.5}
                opacity={0.3}
              />
            )}
            <text x={4} y={top + 12} fontSize={8} fill="var(--muted-foreground)">
              {label}
            </text>
            <text x={160} y={top + 12} fontSize={9} fontWeight={600} textAnchor="end" fill={color}>
              {figure}
            </text>
          </g>
        );
      })}
    </svg>
  );
}
