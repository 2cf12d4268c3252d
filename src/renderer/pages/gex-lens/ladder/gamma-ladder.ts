import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import { CanvasHost } from '@/charts/surface/canvas-host';
import { frameClock } from '@/charts/surface/shared-frame-clock';
import { type Point, pointIn } from '@/ui/page-scale';
import type { GexChartOverlay } from '../structure/live-structure';
import { type LadderLook, readLadderLook } from './ladder-look';
import {
  frameMaxAbsBn,
  type LadderArea,
  type LadderScene,
  type LadderStrike,
  layoutLadder,
  nearestStrikeHover,
  type OptionRight,
  strikeLegAt,
} from './ladder-scene';
import { drawOffAxisKeyLevelHintsInGamma } from './level-hints';
import { drawGammaLadder, drawNoStrikes, drawSidebarGammaCrosshair, strokeLine } from './paint-ladder';

interface LadderCallbacks {
  /** The strike under the pointer, on the panel or level with it on the chart. */
  onHover: (strike: LadderStrike | undefined) => void;
  onSelect: (strike: number, right: OptionRight) => void;
}

const NOTHING: GexChartOverlay = { callWall: null, putWall: null, gammaFlip: null, strikes: [] };

/**
 * The bars of a month's strikes, always level with the chart's prices: they are drawn in the frame in which the chart
 * has been, and only when something on them has changed.
 */
export class GammaLadder {
  readonly #canvas: HTMLCanvasElement;
  readonly #context: CanvasRenderingContext2D | null;
  readonly #host: CanvasHost;
  readonly #chart: CanvasChart;
  readonly #callbacks: LadderCallbacks;
  readonly #stops: (() => void)[];
  #overlay = NOTHING;
  #peak = 0;
  #look: LadderLook | undefined;
  #scene: LadderScene | undefined;
  #drawnAs = '';
  /** On the panel itself, or level with the pointer on the chart. */
  #pointer: { x?: number; y: number } | null = null;
  /** Nothing else under the pointer has a tip of its own. */
  #isFree = true;
  #hovered: LadderStrike | undefined;
  #frame: number | undefined;
  /** When the chart's crosshair last stood somewhere. */
  #time: number | undefined;

  constructor(canvas: HTMLCanvasElement, chart: CanvasChart, callbacks: LadderCallbacks) {
    this.#canvas = canvas;
    this.#context = canvas.getContext('2d');
    this.#chart = chart;
    this.#callbacks = callbacks;
    this.#host = new CanvasHost(canvas.parentElement ?? canvas, canvas);
    const end = new AbortController();
    const { signal } = end;
    canvas.addEventListener('pointermove', (event) => this.#move(pointIn(canvas, event)), { signal });
    canvas.addEventListener('pointerleave', () => this.#leave(), { signal });
    canvas.addEventListener('click', (event) => this.#click(pointIn(canvas, event)), { signal });
    this.#resize();
    this.#stops = [
      () => end.abort(),
      this.#host.follow(() => this.#resize()),
      chart.subscribePaint(() => this.#draw()),
      chart.insight.subscribe((insight) => {
        // With the pointer on the panel, the chart's crosshair follows it.
        if (insight.reason === 'set-crosshair-position' || this.#pointer?.x !== undefined) return;
        if (insight.visible) this.#time = insight.time ?? this.#time;
        // A mark under the pointer has a tip of its own.
        const isFree = insight.visible && insight.hit?.kind !== 'mark';
        this.#point(insight.visible ? { y: insight.point.y } : null, isFree);
      }),
    ];
  }

  setOverlay(overlay: GexChartOverlay): void {
    this.#overlay = overlay;
    // While there are strikes, lengths stay comparable from refresh to refresh.
    const isEmpty = overlay.strikes.length === 0;
    this.#peak = isEmpty ? 0 : Math.max(this.#peak, frameMaxAbsBn(overlay.strikes));
    this.repaint();
  }

  /** Also after the theme's colours have changed. */
  repaint(): void {
    this.#look = undefined;
    this.#drawnAs = '';
    this.#request();
  }

  dispose(): void {
    for (const stop of this.#stops) stop();
    if (this.#frame !== undefined) frameClock.cancel(this.#frame);
  }

  #request(): void {
    this.#frame ??= frameClock.request(() => this.#draw());
  }

  #resize(): void {
    this.#host.measure();
    const { width, height } = this.#host.size;
    const { ratio } = this.#host.pixels;
    this.#canvas.width = Math.max(1, Math.round(width * ratio));
    this.#canvas.height = Math.max(1, Math.round(height * ratio));
    Object.assign(this.#canvas.style, { width: `${width}px`, height: `${height}px` });
    this.#drawnAs = '';
    this.#draw();
  }

  /** The main pane's height; its lowest part, level with the times when there is no other pane, is the panel's own axis. */
  #areaOf(): LadderArea | null {
    const { plot, timeAxis, panes } = this.#chart.layout.get();
    const pane = panes.find(({ maximized }) => maximized) ?? panes[0];
    if (!pane || pane.plot.height <= 0) return null;
    const end = pane.plot.y + pane.plot.height;
    const isLowest = end >= plot.y + plot.height;
    const bottom = isLowest ? end : end - timeAxis.height;
    return { width: this.#host.size.width, top: pane.plot.y, bottom, axisHeight: timeAxis.height };
  }

  #draw(): void {
    if (this.#frame !== undefined) frameClock.cancel(this.#frame);
    this.#frame = undefined;
    const context = this.#context;
    const area = this.#areaOf();
    if (!context || !area || area.width === 0) return;
    const yOf = (price: number) => this.#chart.priceToCoordinate(price);
    const { strikes, callWall, putWall, gammaFlip } = this.#overlay;
    // The chart pulses with every price, while nothing here has moved.
    const places = [strikes[0]?.k, strikes.at(-1)?.k, callWall, putWall, gammaFlip].map((price) =>
      price == null ? '' : yOf(price),
    );
    const drawnAs = JSON.stringify([area, places, this.#pointer]);
    if (drawnAs === this.#drawnAs) return;
    this.#drawnAs = drawnAs;
    this.#look ??= readLadderLook(this.#chart.getTheme());
    this.#scene = layoutLadder(strikes, this.#peak, area, yOf);

    const { ratio } = this.#host.pixels;
    context.setTransform(ratio, 0, 0, ratio, 0, 0);
    context.clearRect(0, 0, this.#canvas.width, this.#canvas.height);
    const look = this.#look;
    strokeLine(context, [0.5, area.top, 0.5, area.bottom + area.axisHeight], look.axis.priceBorder);
    if (strikes.length > 0)
      drawGammaLadder(context, this.#scene, look, { C: callWall, P: putWall }, this.#pointer?.x);
    else if (callWall !== null || putWall !== null || gammaFlip !== null) drawNoStrikes(context, area, look);
    drawOffAxisKeyLevelHintsInGamma(context, area, this.#overlay, look, yOf);
    if (this.#pointer) drawSidebarGammaCrosshair(context, this.#scene, look, this.#pointer);
    // Strikes and figures move under a pointer that rests.
    this.#hover();
  }

  #point(pointer: { x?: number; y: number } | null, isFree = true): void {
    this.#pointer = pointer;
    this.#isFree = isFree;
    this.#request();
    this.#hover();
  }

  #hover(): void {
    const pointer = this.#isFree ? this.#pointer : null;
    const strike = pointer && this.#scene ? nearestStrikeHover(this.#scene, pointer.y) : undefined;
    const isSame = strike?.row === this.#hovered?.row && strike?.y === this.#hovered?.y;
    this.#hovered = strike;
    if (!isSame) this.#callbacks.onHover(strike);
  }

  #move(point: Point): void {
    const { area } = this.#scene ?? {};
    if (!area || point.y < area.top || point.y > area.bottom) {
      this.#leave();
      return;
    }
    this.#point(point);
    this.#canvas.style.cursor = this.#scene && strikeLegAt(this.#scene, point) ? 'pointer' : 'default';
    const time = this.#time ?? this.#chart.viewport.visibleTimeRange?.to;
    if (time === undefined) return;
    const shown = { time, y: Math.round(point.y), verticalVisible: false };
    // The time may have been scrolled out of sight.
    if (this.#chart.setCrosshairPosition(shown)) return;
    this.#time = this.#chart.viewport.visibleTimeRange?.to;
    if (this.#time !== undefined) this.#chart.setCrosshairPosition({ ...shown, time: this.#time });
  }

  #leave(): void {
    this.#canvas.style.cursor = 'default';
    this.#point(null);
    this.#chart.setCrosshairPosition();
  }

  #click(point: Point): void {
    const strike = this.#scene && nearestStrikeHover(this.#scene, point.y);
    const right = this.#scene && strikeLegAt(this.#scene, point);
    if (strike && right) this.#callbacks.onSelect(strike.row.k, right);
  }
}
