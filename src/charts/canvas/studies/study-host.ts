import { Listeners } from '@/shared-core/listeners';
import { validateNonEmptyId } from '../checks';
import type { Columns, StudyDefinition } from '../contract';
import { InvalidationMask } from '../invalidation-mask';
import type { CanvasMarksHost } from '../marks/canvas-marks-host';
import { resolveSeriesColor } from '../paint/colors';
import { createBuiltInStudyRegistry } from './built-in-studies';
import { isMarketColumn, MarketColumns } from './market-columns';
import { type PlotStyles, resolvePlotStyles, type StudyColors } from './plot-styles';
import { shapeMarksOf } from './shape-marks';
import type { StudiesApi, StudyOptions, StudyState } from './studies-api';
import { type StudyInstance, stateOf } from './study-instance';
import { resolveStudyParameters } from './study-parameters';
import type { StudyCalculationRequest, StudyRegistry } from './study-registry';
import { addStudyResources, removeStudyResources, type StudyPlaces } from './study-resources';

/** Calculates studies somewhere else than in the window's own thread. */
export interface StudyWorker {
  calculate(
    request: StudyCalculationRequest & { studyId: string; dataVersion: number },
    options: { signal: AbortSignal },
  ): Promise<{ output: Columns }>;
}

export interface StudyHostSettings {
  registry?: StudyRegistry;
  worker?: StudyWorker;
}

interface StudyHostOptions extends StudyHostSettings, StudyPlaces {
  dataVersion(): number;
  isDestroyed(): boolean;
  colors(): StudyColors;
  marksHost: Pick<CanvasMarksHost, 'setSourceMarks' | 'clearSource'>;
  /** Panes, scales or series came or went. */
  onResourcesChanged(): void;
  invalidate(mask: number): void;
}

const yieldControl = () => Promise.resolve();

/** Runs studies over the primary bars, and shows them as series and marks. */
export class CanvasStudyHost {
  readonly api: StudiesApi = Object.freeze<StudiesApi>({
    register: (definition) => {
      this.#requireChart();
      this.#registry.register(definition);
    },
    add: (options) => this.#add(options),
    update: (id, { parameters = {} }) => {
      const study = this.#require(id);
      study.parameters = { ...parameters };
      this.#calculate(study);
    },
    remove: (id) => this.#remove(this.#require(id)),
    list: () => [...this.#studies.values()].map(stateOf),
    subscribe: (listener) => this.#subscribe(listener),
  });
  readonly #options: StudyHostOptions;
  readonly #registry: StudyRegistry;
  readonly #columns: MarketColumns;
  readonly #studies = new Map<string, StudyInstance>();
  readonly #listeners = new Listeners<StudyState>();
  #studyCount = 0;
  #resourceCount = 0;
  #pendingChange: 'full' | 'replace-last' | undefined;

  constructor(options: StudyHostOptions) {
    this.#options = options;
    this.#registry = options.registry ?? createBuiltInStudyRegistry();
    this.#columns = new MarketColumns(options.store);
  }

  ids(): string[] {
    return [...this.#studies.keys()];
  }

  /** The panes that studies have made for themselves. */
  ownPaneIds(): string[] {
    return [...this.#studies.values()].filter(({ pane }) => pane === 'separate').map(({ paneId }) => paneId);
  }

  definition(id: string, version: number): StudyDefinition | undefined {
    try {
      return this.#registry.resolve(id, version);
    } catch (error) {
      if (error instanceof RangeError) return undefined;
      throw error;
    }
  }

  /** What `add` needs to build the same studies again, in the same colours. */
  exportOptions(): (Required<Omit<StudyOptions, 'plotStyles'>> & { plotStyles: PlotStyles })[] {
    return [...this.#studies.values()].map(({ id, definition, parameters, pane, plotStyles }) => ({
      id,
      definitionId: definition.id,
      definitionVersion: definition.version,
      parameters,
      pane,
      plotStyles: Object.fromEntries(
        [...plotStyles].map(([plotId, { color, upColor, downColor, ...style }]) => [
          plotId,
          upColor && downColor
            ? { ...style, upColor: resolveSeriesColor(upColor), downColor: resolveSeriesColor(downColor) }
            : { ...style, color: resolveSeriesColor(color) },
        ]),
      ),
    }));
  }

  /**
   * After a change of the data; 'replace-last' when only the last bar is another one. One tick may change several
   * series one after the other: the studies are calculated once, after the last change and before the next frame.
   */
  dataChanged(mode: 'full' | 'replace-last'): void {
    if (mode === 'full') this.#columns.clear();
    else this.#columns.replaceLast();
    if (this.#studies.size === 0) return;
    if (this.#pendingChange === undefined) queueMicrotask(() => this.#recalculate());
    if (this.#pendingChange !== 'full') this.#pendingChange = mode;
  }

  destroy(): void {
    for (const { id, run } of this.#studies.values()) {
      run.abort();
      this.#options.marksHost.clearSource(id);
    }
    this.#listeners.clear();
    this.#studies.clear();
    this.#columns.clear();
  }

  #requireChart(): void {
    if (this.#options.isDestroyed()) throw new Error('Canvas chart is destroyed');
  }

  #require(id: string): StudyInstance {
    this.#requireChart();
    const study = this.#studies.get(id);
    if (!study) throw new RangeError(`Unknown Canvas study: ${id}`);
    return study;
  }

  #subscribe(listener: (state: StudyState) => void): () => void {
    if (this.#options.isDestroyed()) return () => {};
    const end = this.#listeners.add(listener);
    for (const study of this.#studies.values()) listener(stateOf(study));
    return end;
  }

  #publish(study: StudyInstance): void {
    if (!this.#options.isDestroyed()) this.#listeners.notify(stateOf(study));
  }

  #add(options: StudyOptions): string {
    this.#requireChart();
    const id = validateNonEmptyId(options.id ?? `study-${++this.#studyCount}`, 'study id');
    if (this.#studies.has(id)) throw new RangeError(`Canvas study id already exists: ${id}`);
    const definition = this.#registry.resolve(options.definitionId, options.definitionVersion);
    const unknown = definition.inputs.find((name) => !isMarketColumn(name));
    if (unknown) throw new RangeError(`Canvas study input is not a market data column: ${unknown}`);
    const plotStyles = resolvePlotStyles(definition, options.plotStyles ?? {}, this.#options.colors);
    const pane = options.pane ?? definition.pane ?? 'overlay';

    const study: StudyInstance = {
      id,
      definition,
      parameters: { ...options.parameters },
      plotStyles,
      ...addStudyResources(this.#options, `study-${++this.#resourceCount}`, pane, definition, plotStyles),
      status: 'calculating',
      run: new AbortController(),
    };
    this.#studies.set(id, study);
    this.#options.onResourcesChanged();
    this.#options.invalidate(InvalidationMask.All);
    this.#calculate(study);
    this.#publish(study);
    return id;
  }

  #remove(study: StudyInstance): void {
    study.run.abort();
    removeStudyResources(this.#options, study);
    this.#options.marksHost.clearSource(study.id);
    this.#studies.delete(study.id);
    this.#options.onResourcesChanged();
    this.#options.invalidate(InvalidationMask.All);
  }

  #recalculate(): void {
    const mode = this.#pendingChange;
    this.#pendingChange = undefined;
    if (this.#options.isDestroyed()) return;
    for (const study of this.#studies.values()) {
      if (mode === 'replace-last') this.#updateLast(study);
      else this.#calculate(study);
    }
  }

  #inputOf({ inputs }: StudyDefinition): Columns {
    return Object.fromEntries(
      inputs.filter(isMarketColumn).map((name) => [name, this.#columns.column(name)]),
    );
  }

  #begin(study: StudyInstance): AbortController {
    study.run.abort();
    study.run = new AbortController();
    return study.run;
  }

  #calculate(study: StudyInstance): void {
    const run = this.#begin(study);
    const { signal } = run;
    study.status = 'calculating';
    study.error = undefined;
    this.#publish(study);
    const { definition, parameters, id: studyId } = study;
    const request = {
      id: definition.id,
      definitionVersion: definition.version,
      parameters,
      input: this.#inputOf(definition),
    };
    const { worker } = this.#options;
    const calculation = worker
      ? worker
          .calculate({ ...request, studyId, dataVersion: this.#options.dataVersion() }, { signal })
          .then(({ output }) => output)
      : this.#registry.calculate(request, { signal, yieldControl });
    calculation.then(
      (output) => this.#accept(study, run, output),
      (error) => this.#reject(study, run, error),
    );
  }

  /** Most studies can work out the last value alone. */
  #updateLast(study: StudyInstance): void {
    const { definition, parameters, lastOutput } = study;
    if (this.#options.worker || !lastOutput || study.status !== 'ready') {
      this.#calculate(study);
      return;
    }
    const run = this.#begin(study);
    const context = { signal: run.signal, yieldControl };
    const update = async () => {
      const calculator = definition.create(resolveStudyParameters(definition.parameters ?? {}, parameters));
      return calculator.updateLast?.(this.#inputOf(definition), lastOutput, context);
    };
    const calculateAll = () => {
      if (!run.signal.aborted) this.#calculate(study);
    };
    update().then((output) => (output ? this.#accept(study, run, output) : calculateAll()), calculateAll);
  }

  /** A newer run has aborted this one if its result is not wanted any more; or the data have changed, and one follows. */
  #isStale({ signal }: AbortController): boolean {
    return this.#options.isDestroyed() || signal.aborted || this.#pendingChange !== undefined;
  }

  #accept(study: StudyInstance, run: AbortController, output: Columns): void {
    if (this.#isStale(run)) return;
    study.lastOutput = output;
    try {
      const marks = shapeMarksOf(study, output, this.#options.store);
      if (marks) this.#options.marksHost.setSourceMarks(study.id, marks);
    } catch (error) {
      this.#reject(study, run, error);
      return;
    }
    for (const { renderer } of study.series) renderer.show(output);
    study.status = 'ready';
    this.#options.invalidate(InvalidationMask.Series | InvalidationMask.AutoScale);
    this.#publish(study);
  }

  #reject(study: StudyInstance, run: AbortController, error: unknown): void {
    if (this.#isStale(run)) return;
    for (const { renderer } of study.series) renderer.show(undefined);
    study.lastOutput = undefined;
    this.#options.marksHost.clearSource(study.id);
    study.status = 'error';
    study.error = error instanceof Error ? error : new Error(String(error));
    this.#options.invalidate(InvalidationMask.Series | InvalidationMask.AutoScale);
    this.#publish(study);
  }
}
