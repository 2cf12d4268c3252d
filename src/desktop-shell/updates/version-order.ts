export function isNewer(version: string, than: string): boolean {
  const [a, b] = [version, than].map((text) => text.split('.').map(Number.parseFloat));
  const difference = a!.map((part, index) => part - (b![index] ?? 0)).find((part) => part !== 0);
  return difference !== undefined && difference > 0;
}
