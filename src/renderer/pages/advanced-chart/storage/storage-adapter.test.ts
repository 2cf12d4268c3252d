import '../../../app/startup/configure-logger';
import { beforeEach, expect, it } from 'vitest';
import { TradingViewStorageAdapter } from './storage-adapter';

/** A browser's storage that can be full. */
class FakeStorage implements Storage {
  readonly entries = new Map<string, string>();
  isFull = false;
  get length() {
    return this.entries.size;
  }
  key = (index: number) => [...this.entries.keys()][index] ?? null;
  getItem = (key: string) => this.entries.get(key) ?? null;
  removeItem = (key: string) => void this.entries.delete(key);
  clear = () => this.entries.clear();
  setItem(key: string, value: string) {
    if (this.isFull) throw new DOMException('full', 'QuotaExceededError');
    this.entries.set(key, value);
  }
}

let storage: FakeStorage;
let adapter: TradingViewStorageAdapter;

beforeEach(() => {
  storage = new FakeStorage();
  adapter = new TradingViewStorageAdapter(storage);
});

const chart = { name: '晨间', symbol: 'M2609', resolution: '5', content: '{"mode":"bar"}' };

it('keeps layouts for every chart, and saves one anew under its id', () => {
  const { id } = adapter.saveChart(chart);
  adapter.saveChart({ ...chart, id, name: '午后' });
  storage.setItem('zent-chart-broken', '{');
  const other = new TradingViewStorageAdapter(storage);
  expect(other.getAllCharts()).toMatchObject([{ id, name: '午后', symbol: 'M2609', resolution: '5' }]);
  expect(other.getChartContent(id)).toBe(chart.content);
  expect(() => other.getChartContent('broken')).toThrow('解析图表内容失败');
  expect(() => other.getChartContent('none')).toThrow('找不到ID为none的图表');
});

it('writes one drawing without touching those of another chart, and copies them into a new layout', () => {
  const other = new TradingViewStorageAdapter(storage);
  adapter.changeLineTool(undefined, 'M202609', 'a', { name: 'trendLine' });
  other.changeLineTool(undefined, 'M202609', 'b', { name: 'brush' });
  adapter.changeLineTool(undefined, 'M202609', 'a', null);
  const { id } = adapter.saveChart(chart);
  adapter.copyLineTools(undefined, id);
  expect([...adapter.loadLineToolsAndGroups(id, 'M202609')!.sources]).toEqual([['b', { name: 'brush' }]]);
  expect(adapter.loadLineToolsAndGroups(id, 'CU202605')).toBeNull();
  adapter.removeChart(id);
  expect([...storage.entries.keys()]).toEqual(['zent-linetools-default-M202609']);
});

it('keeps templates of indicators, drawings and charts apart', () => {
  adapter.saveStudyTemplate({ name: '趋势', content: '[]' });
  adapter.saveDrawingTemplate('brush', '红', '{ "color": "red" }');
  adapter.saveChartTemplate('夜盘', { mode: 'bar' });
  expect([adapter.getAllStudyTemplates(), adapter.getStudyTemplateContent('趋势')]).toEqual([['趋势'], '[]']);
  expect([adapter.getDrawingTemplates('brush'), adapter.getDrawingTemplates('trendLine')]).toEqual([
    ['红'],
    [],
  ]);
  expect(adapter.loadDrawingTemplate('brush', '红')).toBe('{ "color": "red" }');
  expect([adapter.getAllChartTemplates(), adapter.getChartTemplateContent('夜盘')]).toEqual([
    ['夜盘'],
    { mode: 'bar' },
  ]);
  adapter.removeStudyTemplate('趋势');
  adapter.removeDrawingTemplate('brush', '红');
  adapter.removeChartTemplate('夜盘');
  expect(storage.length).toBe(0);
});

it('says that a full storage has kept nothing, and lives without one', () => {
  storage.isFull = true;
  expect(() => adapter.saveChart(chart)).toThrow('本地存储空间已满');
  const none = new TradingViewStorageAdapter(null);
  expect(none.getAllCharts()).toEqual([]);
  expect(() => none.saveChart(chart)).toThrow('本地存储不可用');
});
