/**
 * A root of f between left and right by halving. The caller vouches for a change of sign: without one the
 * search ends on the right bound.
 */
export function bisect(
  f: (x: number) => number,
  left: number,
  right: number,
  tolerance = 0.001,
  maxIterations = 30,
): number {
  if (tolerance <= 0 || maxIterations < 1) throw new Error();
  if (left > right) throw new Error('Left must be less than right');
  // The left end only ever moves to points of its own sign, so that sign is asked for once.
  const leftSign = Math.sign(f(left));
  for (let i = 0; i <= maxIterations; i++) {
    const mid = (left + right) / 2;
    if ((right - left) / 2 < tolerance) return mid;
    if (Math.sign(f(mid)) === leftSign) left = mid;
    else right = mid;
  }
  return (left + right) / 2;
}
