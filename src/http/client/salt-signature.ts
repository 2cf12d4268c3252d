export interface SaltSignatureOptions {
  salt?: string;
  signHeaderName?: string;
  timestampHeaderName?: string;
}

/** 32-bit FNV-1a over the UTF-16 code units. */
function fnv1a(text: string): number {
  let hash = 0x811c9dc5;
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 0x01000193);
  return hash >>> 0;
}

/** The plain signature of services without client tickets. No salt, no headers. */
export function createRequestSignatureHeaders(
  { salt, signHeaderName = 'X-Sign', timestampHeaderName = 'X-Timestamp' }: SaltSignatureOptions,
  now: number = Date.now(),
): Record<string, string> {
  const trimmed = salt?.trim();
  if (!trimmed) return {};
  return {
    [signHeaderName]: fnv1a(trimmed).toString(16),
    [timestampHeaderName]: String(Math.floor(now / 1000)),
  };
}
