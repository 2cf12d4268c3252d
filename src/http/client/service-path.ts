type SegmentName<Segment extends string> = Segment extends `:${infer Name}` ? Name : never;

/** The variable segments of a path: "product" and "exp" of "get-indicators/:product/:exp". */
export type PathValues<Path extends string> = Path extends `${infer Segment}/${infer Rest}`
  ? SegmentName<Segment> | PathValues<Rest>
  : SegmentName<Path>;

/** A path of the contract with its variable segments filled in, each as one segment whatever it holds. */
export function servicePath<Path extends string>(
  path: Path,
  values: Record<PathValues<Path>, string>,
): string {
  const texts: Readonly<Record<string, string>> = values;
  return path.replace(/:(\w+)/g, (_, name: string) => encodeURIComponent(texts[name] ?? ''));
}
