import { type Ref, useImperativeHandle, useRef } from 'react';
import { cn } from '@/ui/cn';
import type { ChartDescription } from '../smile/chart-description';
import { captureShareImage } from '../smile-share/share-image';
import { missingIn } from './chart-on-screen';
import type { ClickedItem, OptionContext, OptionSeriesRef } from './open-interest-click';
import { useVolatilityChartInteractions } from './use-volatility-chart-interactions';

export interface CanvasHandle {
  /** A picture for the share card; none when it cannot be drawn. */
  readonly captureShareImage: () => string | undefined;
}

interface Props {
  ref?: Ref<CanvasHandle>;
  options: ChartDescription;
  className?: string;
  optionContext?: OptionContext;
  onOptionSelect?: (option: OptionSeriesRef) => void;
  /** For charts that are no smiles: true when it has used the click. */
  onItemClick?: (item: ClickedItem) => boolean;
  /** In pixels; 0 for none. */
  minHeight?: number;
  drawWithin?: number;
}

export function VolatilityChartCanvas({ ref, className, minHeight = 180, ...request }: Props) {
  const chartRef = useRef<HTMLDivElement>(null);
  const { keepOwnClick, getShownOptions } = useVolatilityChartInteractions({ chartRef, ...request });
  useImperativeHandle(ref, () => ({ captureShareImage: () => captureShareImage(getShownOptions()) }));
  const missing = missingIn(request.options);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only stops clicks that the chart has used
    // biome-ignore lint/a11y/useKeyWithClickEvents: see above
    <div
      onClick={keepOwnClick}
      className={cn('relative size-full', className)}
      style={minHeight > 0 ? { minHeight } : undefined}
    >
      <div ref={chartRef} className="absolute inset-0" />
      {missing && (
        <p className="pointer-events-none absolute inset-0 flex items-center justify-center text-xs text-muted-foreground">
          <span className="rounded-sm bg-card/85 px-1.5 py-0.5">{missing}</span>
        </p>
      )}
    </div>
  );
}
