import { toast } from '@/components/toast/toast';
import { isRecord } from '@/shared-core/records';
import type { DrawingTool } from '../../../shared/candles/toolbar/drawing-tools';
import type { TradingViewStorageAdapter } from '../storage/storage-adapter';
import {
  type ChartSettings,
  changeChartMemory,
  lookOf,
  readChartMemory,
  readSettings,
} from './chart-settings';
import type { ChartDrawings } from './drawings';
import { tellFailure } from './use-chart-layout';

/** Looks of one kind that are kept under names, for any chart. */
export interface Templates {
  readonly title: string;
  readonly list: () => string[];
  readonly save: (name: string) => void;
  readonly apply: (name: string) => void;
  readonly remove: (name: string) => void;
}

/** Tells what could not be stored or read. */
function telling({ title, ...templates }: Templates): Templates {
  const attempt = (act: () => void) => {
    try {
      act();
    } catch (error) {
      tellFailure(error);
    }
  };
  return {
    ...templates,
    title,
    save: (name) =>
      attempt(() => {
        templates.save(name);
        toast.success(`${title}“${name}”已保存`);
      }),
    apply: (name) => attempt(() => templates.apply(name)),
  };
}

/** Of a chart: its indicators with their parameters, and how its bars are drawn. */
export function chartTemplates(ownerId: string, adapter: TradingViewStorageAdapter): Templates[] {
  const read = () => readChartMemory(ownerId).settings;
  const apply = (content: unknown) => {
    const settings: ChartSettings = readSettings({ ...read(), ...(isRecord(content) && content) });
    changeChartMemory(ownerId, { settings });
  };
  return [
    {
      title: '指标模板',
      list: () => adapter.getAllStudyTemplates(),
      save(name: string) {
        const { indicators, indicatorParams, showAtmv } = read();
        const content = JSON.stringify({ indicators, indicatorParams, showAtmv });
        adapter.saveStudyTemplate({ name, content });
      },
      apply: (name: string) => apply(JSON.parse(String(adapter.getStudyTemplateContent(name)))),
      remove: (name: string) => adapter.removeStudyTemplate(name),
    },
    {
      title: '图表模板',
      list: () => adapter.getAllChartTemplates(),
      save(name: string) {
        adapter.saveChartTemplate(name, lookOf(read()));
      },
      apply: (name: string) => apply(adapter.getChartTemplateContent(name)),
      remove: (name: string) => adapter.removeChartTemplate(name),
    },
  ].map(telling);
}

/** Of the drawings made with one tool. */
export function drawingTemplates(
  tool: DrawingTool,
  id: string,
  drawings: ChartDrawings,
  adapter: TradingViewStorageAdapter,
): Templates {
  return telling({
    title: '绘图模板',
    list: () => adapter.getDrawingTemplates(tool),
    save: (name) =>
      adapter.saveDrawingTemplate(tool, name, JSON.stringify({ color: drawings.get(id)?.color ?? null })),
    apply(name) {
      const look: unknown = JSON.parse(adapter.loadDrawingTemplate(tool, name));
      const color = isRecord(look) && typeof look.color === 'string' ? look.color : undefined;
      drawings.change(id, { color });
    },
    remove: (name) => adapter.removeDrawingTemplate(tool, name),
  });
}
