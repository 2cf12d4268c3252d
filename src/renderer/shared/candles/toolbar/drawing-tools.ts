import type { ChartPoint } from '@/charts/candlestick/contract';

/** What can be drawn on a chart, by the name under which the chart knows it. */
export const DRAWING_TOOLS = {
  trendLine: { label: '趋势线' },
  priceLine: { label: '价格线' },
  fibonacciLine: { label: '斐波那契回撤' },
  brush: { label: '自由画笔' },
} as const;

export type DrawingTool = keyof typeof DRAWING_TOOLS;
type DrawingToolGroup = { title: string; tools: readonly DrawingTool[] };

export const DRAWING_TOOL_GROUPS: readonly DrawingToolGroup[] = [
  { title: '线条', tools: ['trendLine', 'priceLine', 'fibonacciLine'] },
  { title: '手绘', tools: ['brush'] },
];

/** These say a price; when it was drawn does not matter to them. */
const PRICES_ALONE: ReadonlySet<string> = new Set<DrawingTool>(['priceLine', 'fibonacciLine']);

/** Nothing tells how many bars lie before the first one: until they are there, a line from there on has no slope. */
export const isWithinBars = (name: string, points: readonly ChartPoint[], firstBar: number): boolean =>
  PRICES_ALONE.has(name) || points.every(({ timestamp = firstBar }) => timestamp >= firstBar);
