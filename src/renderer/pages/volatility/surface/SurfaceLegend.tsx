import { formatNumber } from '@/shared-core/format/numbers';
import { VOLATILITY_STOPS } from './model/vol-colors';

const LEGEND_GRADIENT = `linear-gradient(to top, ${VOLATILITY_STOPS.map((name) => `var(${name})`).join(', ')})`;

/** Which volatility a colour stands for. A small surface has no room beside its axes, which tell it too. */
export function SurfaceLegend({ min, max }: { min: number; max: number }) {
  return (
    <div className="pointer-events-none absolute top-1/2 right-2 -translate-y-1/2 text-2xs text-muted-foreground @max-md:hidden [@container(max-height:14rem)]:hidden">
      <p className="mb-1 text-right">隐波色阶</p>
      <div className="flex justify-end gap-1">
        <div className="flex flex-col justify-between text-right">
          {[max, (max + min) / 2, min].map((vol, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: top, middle and bottom
            <span key={index}>{formatNumber(vol, 1)}%</span>
          ))}
        </div>
        <div className="h-28 w-2 rounded-full" style={{ background: LEGEND_GRADIENT }} />
      </div>
    </div>
  );
}
