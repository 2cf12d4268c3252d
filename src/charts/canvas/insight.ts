import { Listeners } from '@/shared-core/listeners';
import type { CrosshairChange, Point, PricedBar } from './contract';
import type { PrimitiveHit } from './layers/canvas-primitive-host';
import type { MarkHit } from './marks/canvas-marks-host';
import type { Mark } from './marks/mark';
import type { PriceLine } from './price-line-controller';

/** So near a price line counts as the one under the pointer. */
const LINE_REACH = 4;

type InteractionHit =
  | { kind: 'primitive'; primitiveId: string; payload?: unknown; x: number; y: number }
  | { kind: 'mark'; mark: Mark; x: number; y: number };

export type ChartInsight =
  | { visible: false; reason: string; hit: InteractionHit | null }
  | {
      visible: true;
      reason: string;
      point: Point;
      logicalIndex?: number;
      time?: number;
      /** Of the main pane. */
      price?: number;
      bar?: PricedBar;
      hit: InteractionHit | null;
      priceLine?: { id: string; price: number };
    };
export type InsightApi = {
  get(): ChartInsight;
  subscribe(listener: (insight: ChartInsight) => void): () => void;
};

type Needs = {
  subscribeCrosshairChange(listener: (change: CrosshairChange) => void): () => void;
  subscribePrimitiveHit(listener: (hit: PrimitiveHit | undefined) => void): () => void;
  subscribeMarkHit(listener: (hit: MarkHit | undefined) => void): () => void;
  priceLines(): readonly PriceLine[];
  priceToCoordinate(price: number): number | undefined;
  coordinateToPrice(y: number): number | undefined;
};

function priceLineAt({ priceLines, priceToCoordinate }: Needs, y: number) {
  let nearest: { id: string; price: number } | undefined;
  let least = LINE_REACH;
  for (const { id, price } of priceLines()) {
    const distance = Math.abs((priceToCoordinate(price) ?? Number.POSITIVE_INFINITY) - y);
    if (distance > least || (nearest && distance === least)) continue;
    least = distance;
    nearest = { id, price };
  }
  return nearest;
}

/** What lies under the crosshair: bar, price, price line, and the mark or the page's own thing that was hit. */
export function createChartInsightApi(needs: Needs): InsightApi {
  const listeners = new Listeners<ChartInsight>();
  let change: CrosshairChange = { visible: false, reason: 'subscribe' };
  let hit: InteractionHit | null = null;

  const build = (): ChartInsight => {
    if (!change.visible) return { visible: false, reason: change.reason, hit };
    const { candlestick, movingAverage: _, ...place } = change;
    const price = needs.coordinateToPrice(place.point.y);
    const priceLine = priceLineAt(needs, place.point.y);
    return {
      ...place,
      ...(price === undefined ? undefined : { price }),
      ...(candlestick ? { bar: candlestick } : undefined),
      hit,
      ...(priceLine ? { priceLine } : undefined),
    };
  };
  const notify = () => listeners.notify(build());

  /** Whoever has told of the present hit takes it back; the other one has none to take back. */
  const takeHit = (kind: InteractionHit['kind'], next: InteractionHit | null) => {
    if (!next && hit?.kind !== kind) return;
    hit = next;
    notify();
  };
  needs.subscribeCrosshairChange((next) => {
    change = next;
    notify();
  });
  needs.subscribePrimitiveHit((found) =>
    takeHit('primitive', found ? { ...found, kind: 'primitive' } : null),
  );
  needs.subscribeMarkHit((found) => {
    takeHit('mark', found ? { kind: 'mark', mark: found.mark, x: found.x, y: found.y } : null);
  });
  return Object.freeze<InsightApi>({ get: build, subscribe: (listener) => listeners.add(listener, build()) });
}
