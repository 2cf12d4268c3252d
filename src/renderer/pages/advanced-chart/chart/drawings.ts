import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import type { ChartPoint, OverlayEvent, OverlayRequest } from '@/charts/candlestick/contract';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { isRecord, recordsIn } from '@/shared-core/records';
import { DRAWING_TOOLS, type DrawingTool, isWithinBars } from '../../../shared/candles/toolbar/drawing-tools';
import { createValueSource } from '../../../shared/candles/values/value-source';
import type { TradingViewStorageAdapter } from '../storage/storage-adapter';

/** As it is kept. Its times are those at which it was drawn, whatever period the chart then shows. */
export interface Drawing {
  readonly name: DrawingTool;
  readonly points: readonly ChartPoint[];
  readonly color?: string;
  readonly lock?: boolean;
}

interface Change {
  readonly id: string;
  readonly before: Drawing | null;
  readonly after: Drawing | null;
}

interface Needs {
  readonly chart: ChartImp;
  readonly adapter: TradingViewStorageAdapter;
  /** Where a drawing's time stands among bars of the present period. */
  readonly timeOnChart: (timestamp: number) => number;
  readonly onError: (error: unknown) => void;
  readonly onMenu: (id: string, event: OverlayEvent) => void;
}

const isDrawingTool = (name: unknown): name is DrawingTool =>
  typeof name === 'string' && Object.hasOwn(DRAWING_TOOLS, name);

/** What the storage holds may be anything. */
function readDrawing(value: unknown): Drawing | null {
  if (!isRecord(value) || !isDrawingTool(value.name) || !Array.isArray(value.points)) return null;
  const points = recordsIn<ChartPoint>(value.points).filter(
    ({ timestamp, value: price }) => isFiniteNumber(timestamp) && isFiniteNumber(price),
  );
  if (points.length === 0 || points.length < value.points.length) return null;
  const { name, color, lock } = value;
  return { name, points, ...(typeof color === 'string' && { color }), ...(lock === true && { lock }) };
}

/** The drawings on one contract: on the chart, in the storage, and what can be taken back. */
export class ChartDrawings {
  /** Whether there is something to undo, and to do again. */
  readonly steps = createValueSource({ undo: false, redo: false }, (one, other) => {
    return one.undo === other.undo && one.redo === other.redo;
  });
  readonly #needs: Needs;
  #contract = '';
  #layoutId: string | undefined;
  #held = new Map<string, Drawing>();
  #done: Change[][] = [];
  #undone: Change[][] = [];
  #firstBar: number | undefined;
  /** The chart's drawings go with its contract, not by the user's will. */
  #isClearing = false;
  /** Nothing can be drawn, or taken back, between two contracts. */
  #isHidden = true;

  constructor(needs: Needs) {
    this.#needs = needs;
  }

  /** Until the next bars are there. What was not finished ends here. */
  hide(): void {
    this.#isHidden = true;
    this.#held.clear();
    this.#isClearing = true;
    this.#needs.chart.removeOverlay();
    this.#isClearing = false;
  }

  /**
   * Another contract or layout has its own drawings, and its own steps to take back. A tool that was picked while the
   * bars were on their way stays in hand.
   */
  show(contract: string, layoutId: string | undefined): void {
    const tool = this.tool();
    this.hide();
    if (contract !== this.#contract || layoutId !== this.#layoutId) {
      this.#done = [];
      this.#undone = [];
    }
    this.#contract = contract;
    this.#layoutId = layoutId;
    this.#isHidden = false;
    const sources = this.#needs.adapter.loadLineToolsAndGroups(layoutId, contract)?.sources ?? [];
    this.#held = new Map(
      [...sources].flatMap(([id, state]) => {
        const drawing = readDrawing(state);
        return drawing ? [[id, drawing]] : [];
      }),
    );
    this.#tellSteps();
    this.arrange();
    if (tool) this.start(tool);
  }

  /** Puts the drawings among the bars that are there. What lies before them waits for older ones. */
  arrange(): void {
    const bars = this.#needs.chart.getDataList();
    this.#firstBar = bars[0]?.timestamp;
    if (this.#firstBar === undefined) return;
    for (const [id, drawing] of this.#held) this.#put(id, drawing);
  }

  /** After older bars have come. */
  arrangeOlder(): void {
    if (this.#needs.chart.getDataList()[0]?.timestamp !== this.#firstBar) this.arrange();
  }

  /** The one whose points are being placed. */
  tool(): DrawingTool | null {
    const name = this.#needs.chart.getOverlays().find((overlay) => overlay.isDrawing())?.name;
    return isDrawingTool(name) ? name : null;
  }

  start(name: DrawingTool): void {
    const { chart } = this.#needs;
    if (this.#isHidden) return;
    this.cancel();
    chart.createOverlay({
      ...this.#callbacks(),
      id: crypto.randomUUID(),
      name,
      paneId: PaneIdConstants.CANDLE,
      onDrawEnd: ({ overlay }) => this.#take(overlay.id),
    });
  }

  /** Gives up what is not finished. */
  cancel(): void {
    const { chart } = this.#needs;
    for (const { id } of chart.getOverlays().filter((overlay) => overlay.isDrawing()))
      chart.removeOverlay({ id });
  }

  get(id: string): Drawing | undefined {
    return this.#held.get(id);
  }

  change(id: string, after: Partial<Drawing> | null): void {
    const before = this.#held.get(id);
    if (before) this.#do([{ id, before, after: after && { ...before, ...after } }]);
  }

  clear(): void {
    this.#do([...this.#held].map(([id, before]) => ({ id, before, after: null })));
  }

  undo(): void {
    const changes = this.#isHidden ? undefined : this.#done.pop();
    if (!changes) return;
    this.#undone.push(changes);
    this.#apply(changes.map(({ id, before, after }) => ({ id, before: after, after: before })));
  }

  redo(): void {
    const changes = this.#isHidden ? undefined : this.#undone.pop();
    if (!changes) return;
    this.#done.push(changes);
    this.#apply(changes);
  }

  #do(changes: Change[]): void {
    if (changes.length === 0) return;
    this.#done.push(changes);
    this.#undone = [];
    this.#apply(changes);
  }

  #apply(changes: readonly Change[]): void {
    const { chart, adapter, onError } = this.#needs;
    try {
      for (const { id, after } of changes) {
        if (after) this.#held.set(id, after);
        else this.#held.delete(id);
        if (after) this.#put(id, after);
        else chart.removeOverlay({ id });
        adapter.changeLineTool(this.#layoutId, this.#contract, id, after);
      }
    } catch (error) {
      onError(error);
    }
    this.#tellSteps();
  }

  #tellSteps(): void {
    this.steps.publish({ undo: this.#done.length > 0, redo: this.#undone.length > 0 });
  }

  #callbacks(): Pick<OverlayRequest, 'onPressedMoveEnd' | 'onRightClick' | 'onRemoved'> {
    return {
      onPressedMoveEnd: ({ overlay }) => this.#take(overlay.id),
      onRightClick: (event) => {
        if (event.overlay.isDrawing()) return;
        event.preventDefault?.();
        this.#needs.onMenu(event.overlay.id, event);
      },
      onRemoved: ({ overlay }) => {
        // Of what the user has taken away himself there is nothing left to hold.
        if (!this.#isClearing && this.#held.has(overlay.id)) this.change(overlay.id, null);
      },
    };
  }

  /** Keeps a drawing as it now stands on the chart. */
  #take(id: string): void {
    const [overlay] = this.#needs.chart.getOverlays({ id });
    if (!overlay || !isDrawingTool(overlay.name)) return;
    const before = this.#held.get(id) ?? null;
    const last = this.#needs.chart.getDataList().at(-1)?.timestamp ?? 0;
    // Nobody knows which times will follow the last bar.
    const points = overlay.points.map(({ timestamp = last, value = 0 }) => ({
      timestamp: Math.min(timestamp, last),
      value,
    }));
    const shown = before?.points.map(({ timestamp, value }) => ({
      timestamp: this.#timeOf(timestamp),
      value,
    }));
    // A click alone moves nothing.
    if (JSON.stringify(points) !== JSON.stringify(shown)) {
      this.#do([{ id, before, after: { ...before, name: overlay.name, points } }]);
    }
  }

  #timeOf(timestamp = 0): number {
    const last = this.#needs.chart.getDataList().at(-1)?.timestamp ?? 0;
    return Math.min(this.#needs.timeOnChart(timestamp), last);
  }

  #put(id: string, { name, points, color, lock = false }: Drawing): void {
    const { chart } = this.#needs;
    const first = this.#firstBar ?? Number.POSITIVE_INFINITY;
    const placed = points.map(({ timestamp, value }) => ({ timestamp: this.#timeOf(timestamp), value }));
    const ink = color ?? chart.getStyles().overlay.line.color;
    const look = {
      points: placed,
      lock,
      styles: { line: { color: ink }, text: { backgroundColor: ink, borderColor: ink } },
      visible: isWithinBars(name, placed, first),
    };
    if (chart.getOverlays({ id }).length > 0) chart.overrideOverlay({ id, ...look });
    else chart.createOverlay({ ...this.#callbacks(), ...look, id, name, paneId: PaneIdConstants.CANDLE });
  }
}
