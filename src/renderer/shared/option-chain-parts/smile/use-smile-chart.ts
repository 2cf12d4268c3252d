import { replaceEqualDeep } from '@tanstack/react-query';
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { createPacedTask } from '@/components/charts/paced-task';
import { useEcharts } from '@/components/charts/use-echarts';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { OptionLeg } from '@/strategy-core/legs/leg-types';
import { isSecondHalf } from '@/ui/double-click';
import { boxIn, elementScale, type Point, pointIn } from '@/ui/page-scale';
import type { VolatilityExpiryData } from '../../market-parts/smile/expiry-data';
import type { OptionChainModelSource } from '../model/chain-model';
import { type IvPoint, smileRowsOf } from './iv-points';
import { areSameMarkers, type LegMarker, placeLegMarkers } from './leg-markers';
import { PointedMark } from './pointed-mark';
import { readIvPoint, resolveSmileClick, type SmileClick, type SmileItem } from './smile-click';
import { describeSmile, type SmileView, smileHead } from './smile-description';
import { buildSmileModel, type SmileModel } from './smile-model';

/** A busy month changes with every frame; a draw takes several milliseconds in which no key answers. */
const DRAW_PAUSE_MS = 250;

const NARROW_WIDTH = 420;

const roomOf = (element: HTMLElement | null) => ({
  isNarrow: (element?.clientWidth ?? 0) < NARROW_WIDTH,
  head: smileHead(element?.clientHeight ?? 0),
});

export interface HoveredPoint {
  readonly point: IvPoint;
  /** In the window. */
  readonly position: Point;
}

const isSamePoint = (one: IvPoint, other: IvPoint) =>
  one.id === other.id && one.priceType === other.priceType;

type PointerItem = SmileItem & {
  readonly event?: { readonly offsetX: number; readonly offsetY: number; readonly event: UIEvent };
};

interface Request {
  readonly chartRef: RefObject<HTMLElement | null>;
  /** Stands above the line of the underlying. */
  readonly underlyingRef: RefObject<HTMLElement | null>;
  readonly source: OptionChainModelSource;
  readonly yesterday: VolatilityExpiryData | null;
  readonly expiration: string;
  readonly optionLegs: readonly OptionLeg[];
  readonly onClick: (click: Exclude<SmileClick, { kind: 'curve' }>) => void;
}

/** Draws the smile of a live chain, and what lies over it: the underlying's prices and the marks of picked legs. */
export function useSmileChart({ chartRef, underlyingRef, source, yesterday, ...request }: Request) {
  const { expiration, optionLegs } = request;
  const chart = useEcharts(chartRef);
  const drawn = useRef<{ smile: SmileModel; view: SmileView }>(undefined);
  const [selectedStrike, setSelectedStrike] = useState<number | null>(null);
  const [hovered, setHovered] = useState<HoveredPoint | null>(null);
  const [markers, setMarkers] = useState<readonly LegMarker[]>([]);
  const [pointed] = useState(
    () =>
      new PointedMark(({ x, y }) => chart.getInstance()?.getZr().handler.findHover(x, y).target ?? undefined),
  );

  const draw = useEffectEvent(() => {
    const chain = source.getSnapshot();
    const smile = chain && buildSmileModel(smileRowsOf(chain), yesterday);
    if (!smile) return;
    const view = {
      ...roomOf(chartRef.current),
      underlying: chain.underlyingQuote?.value,
      forwardYesterday: yesterday?.forward_yd,
      selectedStrike,
    };
    const next = replaceEqualDeep(drawn.current, { smile, view });
    // Most quotes change only prices, of which nothing is drawn.
    if (next === drawn.current) return;
    drawn.current = next;
    chart.renderEcharts({ ...describeSmile(smile, view) });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new curve of yesterday is drawn at once
  useEffect(() => {
    const task = createPacedTask(() => draw(), DRAW_PAUSE_MS);
    const stop = source.subscribe(task.schedule);
    drawn.current = undefined;
    draw();
    return () => {
      stop();
      task.cancel();
    };
  }, [source, yesterday]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the mark of a strike follows the click
  useEffect(() => draw(), [selectedStrike]);

  const placeOverlays = useEffectEvent(() => {
    if (pointed.redrawn()) setHovered(null);
    const instance = drawn.current && chart.getInstance();
    if (!drawn.current || !instance?.getOption()) return;
    const { smile, view } = drawn.current;
    const { isNarrow, head } = roomOf(chartRef.current);
    if (view.isNarrow !== isNarrow || view.head !== head) return draw();
    const price = source.getSnapshot()?.underlyingQuote?.value;
    const x = isFiniteNumber(price) ? instance.convertToPixel({ xAxisIndex: 0 }, price) : undefined;
    const underlying = underlyingRef.current;
    if (underlying) {
      // Never "visible": in a widget that another one covers, the buttons would go on taking clicks.
      underlying.style.visibility = isFiniteNumber(x) ? 'inherit' : 'hidden';
      if (isFiniteNumber(x)) underlying.style.left = `${x}px`;
    }
    const next = placeLegMarkers(smile.ivPoints.flat(), optionLegs, expiration, (value) =>
      instance.convertToPixel({ xAxisIndex: 0, yAxisIndex: 0 }, [...value]),
    );
    if (!areSameMarkers(markers, next)) setMarkers(next);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: picked legs are marked at once
  useEffect(() => placeOverlays(), [optionLegs, expiration]);

  const click = useEffectEvent((item: PointerItem) => {
    if (!pointed.takesClick() || (item.event && isSecondHalf(item.event.event))) return;
    const chain = source.getSnapshot();
    const result = chain && resolveSmileClick(item, smileRowsOf(chain));
    if (result?.kind === 'curve') {
      setSelectedStrike((current) => (current === result.strike ? null : result.strike));
    } else if (result) request.onClick(result);
  });
  useEffect(() => {
    const element = chartRef.current;
    if (!element) return;
    const end = new AbortController();
    const options = { capture: true, signal: end.signal };
    const move = (event: PointerEvent) => pointed.move(pointIn(element, event));
    element.addEventListener('pointermove', move, options);
    // A finger comes without having moved there.
    element.addEventListener('pointerdown', (event) => event.pointerType === 'touch' && move(event), options);
    element.addEventListener('pointerleave', () => pointed.move(undefined), options);
    return () => end.abort();
  }, [chartRef, pointed]);
  useEffect(() => {
    const hover = (item: PointerItem) => {
      const [point, element] = [readIvPoint(item), chartRef.current];
      if (!point || !element || !item.event) return;
      const { left, top } = boxIn(document.body, element);
      const scale = elementScale(element);
      const { offsetX, offsetY } = item.event;
      const position = { x: left + offsetX * scale, y: top + offsetY * scale };
      setHovered((current) => (current && isSamePoint(current.point, point) ? current : { point, position }));
    };
    const ends = [
      chart.on('finished', () => placeOverlays()),
      chart.on('click', (item: PointerItem) => click(item)),
      // Not when it is entered: a triangle may have gone and come back under the pointer.
      chart.on('mousemove', hover),
      chart.on('mouseout', () => setHovered(null)),
    ];
    return () => {
      for (const end of ends) end();
    };
  }, [chart, chartRef]);

  return { markers, hovered };
}
