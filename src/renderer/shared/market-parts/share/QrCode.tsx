import { create } from 'qrcode';
import { useMemo } from 'react';

interface Props {
  value: string;
  title: string;
  size: number;
}

/** Dark modules on whatever lies behind. */
export function QrCode({ value, title, size }: Props) {
  const { width, path } = useMemo(() => {
    const { modules } = create(value, { errorCorrectionLevel: 'M' });
    const squares = Array.from(modules.data).flatMap((isDark, index) =>
      isDark ? `M${index % modules.size} ${Math.floor(index / modules.size)}h1v1h-1z` : [],
    );
    return { width: modules.size, path: squares.join('') };
  }, [value]);
  return (
    <svg width={size} height={size} viewBox={`0 0 ${width} ${width}`} role="img" shapeRendering="crispEdges">
      <title>{title}</title>
      <path d={path} fill="var(--foreground)" />
    </svg>
  );
}
