/** A code as it is compared: trimmed and in upper case. */
export function normalizeCode(value: string | undefined): string {
  return value?.trim().toUpperCase() ?? '';
}

/** Exchanges and services write "m2609-C-3000" and "M2609C3000" for one contract. */
export const normalizeContractCode = (code: string): string => normalizeCode(code).replace(/[\s-]/g, '');
