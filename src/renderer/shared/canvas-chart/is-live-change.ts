/** The same records but for the last one, or one more after them. */
export function isLiveChange(before: readonly unknown[], after: readonly unknown[]): boolean {
  const common = after.length === before.length ? before.length - 1 : before.length;
  if (common < 0 || after.length - before.length > 1) return false;
  for (let index = 0; index < common; index++) if (before[index] !== after[index]) return false;
  return after.length > 0;
}
