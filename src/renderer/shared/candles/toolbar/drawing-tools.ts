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
