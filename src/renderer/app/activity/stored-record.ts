type Fields = Readonly<Record<string, unknown>>;

/** A record that all windows share; empty when there is none, or none that can be read. */
export function readStoredRecord(key: string): Fields {
  try {
    const value: unknown = JSON.parse(localStorage.getItem(key) ?? '');
    return asFields(value);
  } catch {
    return {};
  }
}

export function writeStoredRecord(key: string, record: object): void {
  try {
    localStorage.setItem(key, JSON.stringify(record));
  } catch {
    // Usage figures are not worth a failure of the window.
  }
}

export const asFields = (value: unknown): Fields =>
  typeof value === 'object' && value !== null ? (value as Fields) : {};
