import { type Ref, useImperativeHandle, useRef } from 'react';
import { cn } from '@/ui/cn';
import type { ChartDescription } from '../smile/chart-description';
import { captureShareImage } from '../smile-share/share-image';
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
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only stops clicks that the chart has used
    // biome-ignore lint/a11y/useKeyWithClickEvents: see above
    <div
      ref={chartRef}
      onClick={keepOwnClick}
      className={cn('size-full', className)}
      style={minHeight > 0 ? { minHeight } : undefined}
    />
  );
}
