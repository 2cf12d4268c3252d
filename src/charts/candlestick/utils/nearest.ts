/**
 * The index of the record whose `key` is nearest to the target, in a list ascending by it; the earlier of two
 * equally near. 0 for an empty list.
 */
export function binarySearchNearest<Key extends string>(
  list: readonly Record<Key, number>[],
  key: Key,
  target: number,
): number {
  let left = 0;
  let right = list.length - 1;
  while (right - left > 1) {
    const middle = (left + right) >> 1;
    if (list[middle]![key] <= target) left = middle;
    else right = middle;
  }
  if (right <= left) return Math.max(left, 0);
  return Math.abs(list[right]![key] - target) < Math.abs(list[left]![key] - target) ? right : left;
}
