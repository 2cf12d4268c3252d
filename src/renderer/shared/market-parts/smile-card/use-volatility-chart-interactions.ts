import { type MouseEvent, type RefObject, useEffect, useEffectEvent, useMemo, useRef } from 'react';
import { placeTipInWindow } from '@/components/charts/tip-in-window';
import { useEcharts } from '@/components/charts/use-echarts';
import type { ChartDescription } from '../smile/chart-description';
import { toScreenOptions } from './chart-on-screen';
import {
  type ClickedItem,
  type OptionContext,
  type OptionSeriesRef,
  parseOpenInterestClickParams,
} from './open-interest-click';

interface Request {
  readonly chartRef: RefObject<HTMLElement | null>;
  readonly options: ChartDescription;
  readonly optionContext?: OptionContext;
  readonly onOptionSelect?: (option: OptionSeriesRef) => void;
  /** For charts that are no smiles: true when it has used the click. */
  readonly onItemClick?: (item: ClickedItem) => boolean;
  /** For pages full of charts: see `NEAR_VIEW`. */
  readonly drawWithin?: number;
}

type LegendChoice = ChartDescription['legend']['selected'];

const withChoice = ({ legend, ...options }: ChartDescription, choice: LegendChoice): ChartDescription => ({
  ...options,
  legend: { ...legend, selected: { ...legend.selected, ...choice } },
});

/** Draws a smile, and tells which option's open interest was clicked. */
export function useVolatilityChartInteractions({ chartRef, options, drawWithin, ...request }: Request) {
  const chart = useEcharts(chartRef, { drawWithin });
  /** Curves that the user has switched off stay off when new data come. */
  const choice = useRef<LegendChoice>({});
  /** The click that is on its way through the page was meant for the chart alone. */
  const isOwnClick = useRef(false);
  const placeTip = useMemo(() => placeTipInWindow(() => chartRef.current), [chartRef]);

  useEffect(() => {
    const { tooltip, legend } = options;
    // A past smile that is taken out and laid over again is wanted.
    const named = new Set(legend.data.map((entry) => (typeof entry === 'string' ? entry : entry.name)));
    choice.current = Object.fromEntries(Object.entries(choice.current).filter(([name]) => named.has(name)));
    chart.renderEcharts(
      {
        ...toScreenOptions(withChoice(options, choice.current)),
        tooltip: { ...tooltip, position: placeTip },
      },
      false,
      true,
    );
  }, [chart, options, placeTip]);

  const click = useEffectEvent((item: ClickedItem) => {
    chart.dispatchAction({ type: 'hideTip' });
    const { optionContext, onOptionSelect, onItemClick } = request;
    const option = onOptionSelect && optionContext && parseOpenInterestClickParams(item, optionContext);
    if (option) onOptionSelect(option);
    if (option || onItemClick?.(item)) isOwnClick.current = true;
  });
  useEffect(() => {
    const ends = [
      chart.on('click', (item: ClickedItem) => click(item)),
      chart.on('legendselectchanged', ({ selected }: { selected: LegendChoice }) => {
        choice.current = selected;
        isOwnClick.current = true;
      }),
    ];
    return () => {
      for (const end of ends) end();
    };
  }, [chart]);

  return {
    /** Keeps clicks that the chart has used from the card around it. */
    keepOwnClick(event: MouseEvent) {
      if (isOwnClick.current) event.stopPropagation();
      isOwnClick.current = false;
    },
    /** What is on the screen, curves switched off included. */
    getShownOptions: () => withChoice(options, choice.current),
  };
}
