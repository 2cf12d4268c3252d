/*
 * Values on their way between a page and the main process: JSON, with marks for what JSON cannot say. Both
 * functions also run in the page, from their source text, so they must not refer to anything outside themselves.
 */

export function encodePayload(value: unknown): string {
  const mark = '$shell';
  return JSON.stringify(value, function (this: Record<string, unknown>, key, item: unknown) {
    if (typeof item === 'number') return Number.isFinite(item) ? item : { [mark]: String(item) };
    if (item === undefined) return Array.isArray(this) ? { [mark]: 'undefined' } : undefined;
    // Not `item`: Node's buffers have turned themselves into a list by now.
    const bytes = this[key];
    if (!(bytes instanceof Uint8Array)) return item;
    let binary = '';
    for (let at = 0; at < bytes.length; at += 0x8000) {
      binary += String.fromCharCode(...bytes.subarray(at, at + 0x8000));
    }
    return { [mark]: 'bytes', base64: btoa(binary) };
  });
}

export function decodePayload(text: string): unknown {
  const mark = '$shell';
  if (!text.includes(`"${mark}"`)) return JSON.parse(text);
  const revive = (value: unknown): unknown => {
    if (typeof value !== 'object' || value === null) return value;
    const record = value as Record<string, unknown>;
    if (record[mark] === 'undefined') return undefined;
    if (record[mark] === 'bytes') {
      return Uint8Array.from(atob(String(record.base64)), (character) => character.charCodeAt(0));
    }
    if (mark in record) return Number(record[mark]);
    // A reviver function could not bring `undefined` back into a list: it would leave a hole.
    for (const key of Object.keys(record)) record[key] = revive(record[key]);
    return record;
  };
  return revive(JSON.parse(text));
}
