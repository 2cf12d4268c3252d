/** An example in a table's cell. */
export function formatExampleValue(value: unknown): string {
  if (value === undefined || value === null) return '-';
  // An empty string shows as two quotation marks, to tell it from a missing value's dash.
  if (typeof value === 'string') return value || '""';
  if (typeof value !== 'object') return String(value);
  try {
    return JSON.stringify(value);
  } catch {
    // Reached when JSON.stringify throws, as it does for a cyclic object.
    return String(value);
  }
}

const LOCATIONS: Readonly<Record<string, string>> = {
  path: '路径参数',
  query: '查询参数',
  header: '请求头',
  body: '请求体',
};

/**
 * The own-property check keeps inherited names such as "toString" from matching. An unknown place
 * is shown as it came.
 */
export const parameterLocationLabel = (location: string): string =>
  Object.hasOwn(LOCATIONS, location) ? LOCATIONS[location]! : location;

export const yesOrNo = (value: boolean): string => (value ? '是' : '否');
