/** A code as it is compared: trimmed and in upper case. */
export function normalizeCode(value: string | undefined): string {
  return value?.trim().toUpperCase() ?? '';
}
