/** No more than can be read, with the number of those that are left out. */
export function firstLines(lines: readonly string[], most: number): readonly string[] {
  const others = lines.length - most;
  return others > 0 ? [...lines.slice(0, most), `另有 ${others} 项`] : lines;
}
