import type { CSSProperties, ReactNode } from 'react';
import { cn } from '@/ui/cn';

type QuadrantBackgroundProps = {
  /** "market": price against volatility; "oi": price against open interest. */
  type: 'market' | 'oi';
  quiet?: boolean;
  children?: ReactNode;
  className?: string;
};

const tint = (color: string, share: number) => `color-mix(in srgb, var(${color}) ${share}%, transparent)`;

const glow = (color: string, corner: string) =>
  `radial-gradient(50% 92% at ${corner}, ${tint(color, 26)}, transparent)`;

const BACKGROUNDS: Record<QuadrantBackgroundProps['type'], CSSProperties> = {
  market: {
    backgroundImage: [
      glow('--zent-green', 'top left'),
      glow('--zent-red', 'top right'),
      `linear-gradient(to right, ${tint('--zent-green', 9)}, transparent 50%, ${tint('--zent-red', 9)})`,
    ].join(),
  },
  oi: {
    backgroundImage: [
      `radial-gradient(circle, ${tint('--compass-axis', 26)} 0.75px, transparent 1px)`,
      `linear-gradient(to bottom, ${tint('--foreground', 4)}, transparent 45%)`,
      `linear-gradient(to right, ${tint('--zent-rv', 15)}, transparent 34% 66%, ${tint('--zent-skew', 15)})`,
    ].join(),
    backgroundSize: '14px 14px, auto, auto',
  },
};

/** What the points of a four-quadrant chart lie on. */
export function QuadrantBackground({ type, quiet = false, children, className }: QuadrantBackgroundProps) {
  return (
    <div
      className={cn('relative size-full', className)}
      style={{ backgroundColor: 'var(--compass-base)', ...(!quiet && BACKGROUNDS[type]) }}
    >
      {children}
    </div>
  );
}
