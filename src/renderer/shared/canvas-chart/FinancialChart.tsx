import {
  type CSSProperties,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import type { Bar, VisibleRangeChange } from '@/charts/canvas/contract';
import {
  createChart,
  type FinancialCanvasChart,
  type FinancialChartOptions,
} from '@/charts/canvas/financial/financial-canvas-chart';
import type { ChartInsight } from '@/charts/canvas/insight';
import { useThemeName } from '@/ui/theme-name';
import { createRefProxy } from './chart-handle';
import { structuralOptionsKey, toOptionsPatch } from './chart-options';

const NO_OPTIONS: FinancialChartOptions = {};

interface Props {
  options?: FinancialChartOptions;
  /** Set on each chart that is built. */
  initialData?: readonly Bar[];
  onVisibleRangeChange?: (change: VisibleRangeChange) => void;
  onInsight?: (insight: ChartInsight) => void;
  /** A chart is there; another one may follow after `onDestroy`. */
  onReady?: (chart: FinancialCanvasChart) => void;
  onDestroy?: () => void;
  className?: string;
  style?: CSSProperties;
  /** Stays the same while charts come and go. */
  ref?: Ref<FinancialCanvasChart>;
}

/** A canvas chart that fills its parent. Only options that no chart can change build a new one. */
export function FinancialChart({ options = NO_OPTIONS, className, style, ref, ...props }: Props) {
  const element = useRef<HTMLDivElement>(null);
  const chart = useRef<FinancialCanvasChart>(undefined);
  const [handle] = useState(() => createRefProxy(() => chart.current));
  useImperativeHandle(ref, () => handle, [handle]);

  const build = useEffectEvent((container: HTMLElement) => {
    const built = createChart(container, options);
    if (props.initialData) built.setData(props.initialData);
    return built;
  });
  const ready = useEffectEvent((built: FinancialCanvasChart) => props.onReady?.(built));
  const destroyed = useEffectEvent(() => props.onDestroy?.());
  const rangeChanged = useEffectEvent((change: VisibleRangeChange) => props.onVisibleRangeChange?.(change));
  const insightChanged = useEffectEvent((insight: ChartInsight) => props.onInsight?.(insight));

  const structure = structuralOptionsKey(options);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another structure needs another chart
  useEffect(() => {
    if (!element.current) return;
    const built = build(element.current);
    chart.current = built;
    const stops = [
      built.subscribeVisibleRangeChange((change) => rangeChanged(change)),
      built.insight.subscribe((insight) => insightChanged(insight)),
    ];
    ready(built);
    // Texts were measured in another font until the page's own has come.
    void document.fonts?.ready.then(() => chart.current === built && built.applyOptions({}));
    return () => {
      for (const stop of stops) stop();
      destroyed();
      built.destroy();
      chart.current = undefined;
    };
  }, [structure]);

  useEffect(() => chart.current?.applyOptions(toOptionsPatch(options)), [options]);
  const themeName = useThemeName();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the colours are read from the document
  useEffect(() => chart.current?.setTheme({}), [themeName]);

  return (
    <div
      ref={element}
      className={className}
      style={{ position: 'relative', width: '100%', height: '100%', ...style }}
    />
  );
}
