import { create } from 'qrcode';
import { useMemo } from 'react';

interface Props {
  value: string;
  title: string;
}

const LEAST_SIZE = 48;
/** With less, or with parts of a pixel, a phone can't tell one module from the next. */
const LEAST_MODULE = 2;

/** Dark modules on whatever lies behind, each of the same whole pixels: a longer text makes a larger code. */
export function QrCode({ value, title }: Props) {
  const { width, path } = useMemo(() => {
    const { modules } = create(value, { errorCorrectionLevel: 'M' });
    const squares = Array.from(modules.data).flatMap((isDark, index) =>
      isDark ? `M${index % modules.size} ${Math.floor(index / modules.size)}h1v1h-1z` : [],
    );
    return { width: modules.size, path: squares.join('') };
  }, [value]);
  const size = width * Math.max(LEAST_MODULE, Math.ceil(LEAST_SIZE / width));
  return (
    <svg width={size} height={size} viewBox={`0 0 ${width} ${width}`} role="img" shapeRendering="crispEdges">
      <title>{title}</title>
      <path d={path} fill="var(--foreground)" />
    </svg>
  );
}
