import { createLogger } from '@/analytics/client-logger';
import { isRecord } from '@/shared-core/records';

const logger = createLogger('advanced-chart');

const CHART_PREFIX = 'zent-chart-';
const STUDY_PREFIX = 'zent-study-';
const DRAWING_PREFIX = 'zent-drawing-';
const TEMPLATE_PREFIX = 'zent-template-';
const LINETOOLS_PREFIX = 'zent-linetools-';
/** Holds the drawings of charts without a layout. */
const NO_LAYOUT = 'default';

export interface ChartData {
  readonly id?: string;
  readonly name: string;
  readonly symbol: string;
  readonly resolution: string;
  readonly content: string;
}
export interface SavedChart extends Omit<ChartData, 'content'> {
  readonly id: string;
  readonly timestamp: number;
}
export interface StudyTemplate {
  readonly name: string;
  readonly content: string;
}
/** The drawings on one contract. */
export interface LineTools {
  readonly sources: ReadonlyMap<string, unknown>;
  readonly symbol: string;
}

function parse(text: string | null): unknown {
  if (text === null) return undefined;
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/**
 * What users keep of their charts, in the window's own storage: layouts, templates and drawings. All charts share
 * it. Saving fails when the storage is full, loading when there is no such record.
 */
export class TradingViewStorageAdapter {
  readonly #storage: Storage | null;

  constructor(storage: Storage | null) {
    this.#storage = storage;
  }

  // ---- Layouts

  getAllCharts(): SavedChart[] {
    return this.#names(CHART_PREFIX).flatMap((id) => {
      const chart = this.#read(CHART_PREFIX + id);
      if (!isRecord(chart)) return [];
      const { name, symbol, resolution, timestamp } = chart;
      const text = (value: unknown) => (typeof value === 'string' ? value : '');
      return [
        {
          id,
          name: text(name),
          symbol: text(symbol),
          resolution: text(resolution),
          timestamp: Number(timestamp) || 0,
        },
      ];
    });
  }

  saveChart(chart: ChartData): SavedChart {
    const timestamp = Date.now();
    const saved = { ...chart, id: chart.id ?? this.#newChartId(timestamp), timestamp };
    this.#write(CHART_PREFIX + saved.id, JSON.stringify(saved));
    return saved;
  }

  getChartContent(id: string): unknown {
    const chart = this.#require(CHART_PREFIX + id, `找不到ID为${id}的图表`, '解析图表内容失败');
    return isRecord(chart) ? chart.content : undefined;
  }

  /** With the drawings that only it shows. */
  removeChart(id: string): void {
    this.#storage?.removeItem(CHART_PREFIX + id);
    for (const chartId of this.#names(lineToolsKey(id, '')))
      this.#storage?.removeItem(lineToolsKey(id, chartId));
  }

  // ---- Templates

  getAllStudyTemplates(): string[] {
    return this.#names(STUDY_PREFIX).filter((name) => isRecord(this.#read(STUDY_PREFIX + name)));
  }

  saveStudyTemplate(template: StudyTemplate): void {
    this.#write(STUDY_PREFIX + template.name, JSON.stringify(template));
  }

  getStudyTemplateContent(name: string): unknown {
    const missing = `找不到名为${name}的研究模板`;
    const template = this.#require(STUDY_PREFIX + name, missing, '解析研究模板内容失败');
    return isRecord(template) ? template.content : undefined;
  }

  removeStudyTemplate(name: string): void {
    this.#storage?.removeItem(STUDY_PREFIX + name);
  }

  getDrawingTemplates(tool: string): string[] {
    return this.#names(`${DRAWING_PREFIX}${tool}-`);
  }

  loadDrawingTemplate(tool: string, name: string): string {
    const content = this.#storage?.getItem(`${DRAWING_PREFIX}${tool}-${name}`) ?? null;
    if (content === null) throw new Error(`找不到工具${tool}的模板${name}`);
    return content;
  }

  saveDrawingTemplate(tool: string, name: string, content: string): void {
    this.#write(`${DRAWING_PREFIX}${tool}-${name}`, content);
  }

  removeDrawingTemplate(tool: string, name: string): void {
    this.#storage?.removeItem(`${DRAWING_PREFIX}${tool}-${name}`);
  }

  getAllChartTemplates(): string[] {
    return this.#names(TEMPLATE_PREFIX);
  }

  getChartTemplateContent(name: string): unknown {
    return this.#require(TEMPLATE_PREFIX + name, `找不到图表模板${name}`, '解析图表模板内容失败');
  }

  saveChartTemplate(name: string, content: unknown): void {
    this.#write(TEMPLATE_PREFIX + name, JSON.stringify(content));
  }

  removeChartTemplate(name: string): void {
    this.#storage?.removeItem(TEMPLATE_PREFIX + name);
  }

  // ---- Drawings

  loadLineToolsAndGroups(layoutId: string | undefined, chartId: string): LineTools | null {
    const record = this.#read(lineToolsKey(layoutId, chartId));
    if (!isRecord(record)) return null;
    const sources = isRecord(record.sources) ? Object.entries(record.sources) : [];
    return { sources: new Map(sources), symbol: String(record.symbol ?? '') };
  }

  /**
   * Writes one drawing, or takes it away, and leaves the others as they now stand: another chart may have drawn on
   * the same contract.
   */
  changeLineTool(layoutId: string | undefined, chartId: string, id: string, state: unknown): void {
    const sources = new Map(this.loadLineToolsAndGroups(layoutId, chartId)?.sources);
    if (state === null) sources.delete(id);
    else sources.set(id, state);
    const key = lineToolsKey(layoutId, chartId);
    if (sources.size === 0) this.#storage?.removeItem(key);
    else {
      const record = { sources: Object.fromEntries(sources), groups: {}, symbol: chartId };
      this.#write(key, JSON.stringify(record));
    }
  }

  /** A layout that is saved under a new id begins with all drawings of the one that it was made of. */
  copyLineTools(from: string | undefined, to: string): void {
    for (const chartId of this.#names(lineToolsKey(from, ''))) {
      const record = this.#storage?.getItem(lineToolsKey(from, chartId));
      if (record) this.#write(lineToolsKey(to, chartId), record);
    }
  }

  // ---- Records

  /** Two charts that go at the same moment may both save theirs. */
  #newChartId(timestamp: number): string {
    const id = `chart_${timestamp}`;
    return this.#storage?.getItem(CHART_PREFIX + id) ? this.#newChartId(timestamp + 1) : id;
  }

  #names(prefix: string): string[] {
    const storage = this.#storage;
    if (!storage) return [];
    const keys = Array.from({ length: storage.length }, (_, index) => storage.key(index) ?? '');
    return keys.filter((key) => key.startsWith(prefix)).map((key) => key.slice(prefix.length));
  }

  #read(key: string): unknown {
    const text = this.#storage?.getItem(key) ?? null;
    const value = parse(text);
    if (text !== null && value === undefined) logger.warn('unreadable chart record', { context: { key } });
    return value;
  }

  #require(key: string, missing: string, unreadable: string): unknown {
    const text = this.#storage?.getItem(key) ?? null;
    if (text === null) throw new Error(missing);
    const value = parse(text);
    if (value === undefined) throw new Error(unreadable);
    return value;
  }

  #write(key: string, value: string): void {
    if (!this.#storage) throw new Error('本地存储不可用，未保存');
    try {
      this.#storage.setItem(key, value);
    } catch (error) {
      logger.warn('chart record not stored', { context: { key }, error });
      throw new Error('本地存储空间已满，未保存。请先删除不用的布局或模板。');
    }
  }
}

const lineToolsKey = (layoutId: string | undefined, chartId: string) =>
  `${LINETOOLS_PREFIX}${layoutId ?? NO_LAYOUT}-${chartId}`;

/** None where the browser keeps it from pages. */
export function resolveLocalStorage(): Storage | null {
  try {
    return window.localStorage;
  } catch {
    return null;
  }
}
