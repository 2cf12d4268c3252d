/** The month after that of `now`, as YYMM. */
export function nextMonthCode(now: Date): string {
  const next = new Date(now.getFullYear(), now.getMonth() + 1, 1);
  return String(next.getFullYear()).slice(-2) + String(next.getMonth() + 1).padStart(2, '0');
}
