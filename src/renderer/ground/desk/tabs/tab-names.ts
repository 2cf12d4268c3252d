/** The name itself, or with the next free number: "布局2" becomes "布局3" while "布局2" is taken. */
export function uniqueTabName(name: string, taken: readonly string[]): string {
  const names = new Set(taken);
  if (!names.has(name)) return name;
  const stem = /^(.*\D)\d+$/s.exec(name)?.[1] ?? name;
  let number = 2;
  while (names.has(`${stem}${number}`)) number += 1;
  return `${stem}${number}`;
}
