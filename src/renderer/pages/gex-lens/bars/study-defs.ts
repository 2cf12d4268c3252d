/** What the page's chart can work out of its bars. */
export const STUDY_DEFS = [
  {
    definitionId: 'sma',
    parameters: { period: 20 },
    label: '均线',
    description: '最近 20 根收盘价的简单平均',
  },
  { definitionId: 'macd', parameters: {}, label: 'MACD', description: '指数平滑异同移动平均（12、26、9）' },
  { definitionId: 'rsi', parameters: {}, label: 'RSI', description: '相对强弱指标（14）' },
] as const;

const ids = STUDY_DEFS.map(({ definitionId }): string => definitionId);

/** Those that there are, each once. */
export const sanitizeEnabledStudies = (value: unknown): string[] =>
  Array.isArray(value) ? ids.filter((id) => value.includes(id)) : [];

export const setStudyEnabled = (enabled: readonly string[], id: string, isOn: boolean): string[] =>
  ids.filter((one) => (one === id ? isOn : enabled.includes(one)));
