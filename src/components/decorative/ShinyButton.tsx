import type { ComponentProps, CSSProperties, ReactNode } from 'react';
import { cn } from '@/ui/cn';
import { useThemeName } from '@/ui/theme-name';
import { useStillDecoration } from './use-still-decoration';

type ShinyButtonProps = Omit<ComponentProps<'button'>, 'type'> & {
  label?: ReactNode;
  /** The look; that of the app's theme unless given. */
  theme?: 'dark' | 'light';

  /** A colour or any gradient. */
  fillColor?: string;
  labelColor?: string;
  insetColor?: string;
  /** The arc; also the focus outline and the glow. */
  accentColor?: string;
  /** The middle of the arc while the pointer is over the button. */
  accentSoftColor?: string;
  /** The border away from the arc. */
  trackColor?: string;
  shineColor?: string;
  speckleColor?: string;
  borderWidth?: string | number;
  speckleOpacity?: number;
  sheenOpacity?: number;
  hoverGlow?: number;

  /** Seconds for a turn of the arc, and for the change on hover. */
  sweepDuration?: number;
  easeDuration?: number;
  /** In percent of the turn. */
  arcWidth?: number;
  hoverArcWidth?: number;
  /** In degrees. */
  hoverAngleOffset?: number;
  /** Lets the arc run faster on hover. */
  boostHoverAnimation?: boolean;
  cornerRadius?: number;
  showSpeckle?: boolean;
  showSheen?: boolean;
};

const isGradient = (fill: string | undefined) => fill?.includes('gradient(');
const pixels = (width: string | number | undefined) => (typeof width === 'number' ? `${width}px` : width);

/** The call to action of a page: a light runs around its border. */
export function ShinyButton({
  children,
  label = 'Get Started',
  theme,
  fillColor,
  labelColor,
  insetColor,
  accentColor,
  accentSoftColor,
  trackColor,
  shineColor,
  speckleColor,
  borderWidth,
  speckleOpacity,
  sheenOpacity,
  hoverGlow,
  sweepDuration = 3,
  easeDuration = 0.8,
  arcWidth = 5,
  hoverArcWidth = 20,
  hoverAngleOffset = 95,
  boostHoverAnimation = true,
  cornerRadius = 32,
  showSpeckle = true,
  showSheen = true,
  className,
  style,
  ...props
}: ShinyButtonProps) {
  const appTheme = useThemeName() === 'dark' ? 'dark' : 'light';
  const isStill = useStillDecoration();
  // What is left out keeps the value of the theme's preset.
  const settings: Record<`--shiny-${string}`, string | number | undefined> = {
    '--shiny-fill': isGradient(fillColor) ? undefined : fillColor,
    '--shiny-fill-image': isGradient(fillColor) ? fillColor : undefined,
    '--shiny-label': labelColor,
    '--shiny-inset': insetColor,
    '--shiny-accent': accentColor,
    '--shiny-hover': accentSoftColor,
    '--shiny-track': trackColor,
    '--shiny-rest': shineColor,
    '--shiny-speckle': speckleColor,
    '--shiny-border': pixels(borderWidth),
    '--shiny-speckle-opacity': speckleOpacity,
    '--shiny-sheen-opacity': sheenOpacity,
    '--shiny-glow': hoverGlow,
    '--shiny-sweep': `${sweepDuration}s`,
    '--shiny-ease': `${easeDuration}s`,
    '--shiny-arc-width': `${arcWidth}%`,
    '--shiny-hover-arc-width': `${hoverArcWidth}%`,
    '--shiny-hover-offset': `${hoverAngleOffset}deg`,
    '--shiny-radius': `${cornerRadius}px`,
  };
  return (
    <button
      {...props}
      type="button"
      data-theme={theme ?? appTheme}
      data-boost={boostHoverAnimation || undefined}
      data-still={isStill || undefined}
      className={cn('shiny-button', className)}
      style={{ ...(settings as CSSProperties), ...style }}
    >
      {showSpeckle && <span aria-hidden="true" className="shiny-button-speckle" />}
      {showSheen && <span aria-hidden="true" className="shiny-button-sheen" />}
      {!isStill && <span aria-hidden="true" className="shiny-button-glow" />}
      <span className="inline-flex items-center gap-1.5">{children ?? label}</span>
    </button>
  );
}
