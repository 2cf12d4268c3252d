const LABELS: Record<string, string> = {
  OPEN: '开仓',
  0: '开仓',
  CLOSE: '平仓',
  1: '平仓',
  CLOSETODAY: '平今',
  CLOSE_TODAY: '平今',
  3: '平今',
  CLOSEYESTERDAY: '平昨',
  CLOSE_YESTERDAY: '平昨',
  4: '平昨',
  MIXED: '混合',
  UNKNOWN: '未知',
};

/** What an offset code is called; anything else, labels included, comes back as it is. */
export function formatOffset<T>(offset: T): T | string {
  const code = String(offset).toUpperCase();
  return Object.hasOwn(LABELS, code) ? LABELS[code]! : offset;
}
