import type { IconProps } from '@iconify/react/offline';
import type { SVGProps } from 'react';
import { IconifyIcon } from '@/components/icons/IconifyIcon';

type FeatureIconProps = { size?: number; className?: string };

function Artwork({ size, grid, ...props }: { size: number; grid: string } & SVGProps<SVGSVGElement>) {
  return <svg aria-hidden="true" width={size} height={size} viewBox={grid} fill="none" {...props} />;
}

const inked = { stroke: 'currentColor', strokeLinecap: 'round', strokeLinejoin: 'round' } as const;

/** An italic function sign: opens the choice of a chart's indicators. */
export function FormulaIcon({ size = 16, className }: FeatureIconProps) {
  return (
    <Artwork size={size} grid="0 0 16 16" className={className}>
      <path
        fill="currentColor"
        d="M12.6 1.5c-2.5-.6-4.1.6-4.7 3.1l-.3 1.3H5.2a.6.6 0 0 0 0 1.2h2.1l-1 4.4c-.4 1.6-1.1 2.1-2.5 1.8a.6.6 0 1 0-.3 1.2c2.2.5 3.5-.5 4-2.8l1-4.6h2.7a.6.6 0 0 0 0-1.2H8.8l.3-1.1c.4-1.8 1.4-2.6 3.2-2.1a.6.6 0 0 0 .3-1.2Z"
      />
    </Artwork>
  );
}

/** A chess knight on its base: the strategy section. */
export function StrategyBuilderIcon({ size = 24, className }: FeatureIconProps) {
  return (
    <Artwork size={size} grid="0 0 23 32" className={className} strokeWidth={2.2} {...inked}>
      <path d="M6.2 25c.2-4.4 5.3-6.2 5.3-10.3-1.7 1.3-3.7 1.4-4.9 2.8-1 1.2-2.8 1-3.6-.3-.7-1.1-.4-2.2.4-3.100L6.8 10c.1-2 1-3.6 2.5-4.600L9.5 3l2.7 1.700c4.3.5 7.3 4.4 7.3 9.8 0 3.9-1.1 6.3-1.6 10.500Z" />
      <path d="M10.1 10h.01M3.5 29.500h16" />
    </Artwork>
  );
}

/** A G in a circle: the gamma-exposure section. */
export function GexIcon({ size = 24, className }: FeatureIconProps) {
  return (
    <Artwork size={size} grid="0 0 24 24" className={className} strokeWidth={2} {...inked}>
      <circle cx="12" cy="12" r="10" />
      <path d="M15.5 9.200A4.5 4.5 0 1 0 16.5 12H13" />
    </Artwork>
  );
}

/** A volatility smile between its axes: the volatility section. */
export function VolatilityIcon({ size = 24, className }: FeatureIconProps) {
  return (
    <Artwork size={size} grid="0 0 24 24" className={className} strokeWidth={2} {...inked}>
      <path d="M3 3v16a2 2 0 0 0 2 2h16" />
      <path d="M7.5 5c.9 6.4 2.9 10 6 10s5.1-3.6 6-10" />
    </Artwork>
  );
}

export function FlowIcon(props: Omit<IconProps, 'icon'> & { size?: number }) {
  const { size, ...rest } = props;
  return <IconifyIcon icon="mingcute:radar-line" width={size} height={size} {...rest} />;
}
