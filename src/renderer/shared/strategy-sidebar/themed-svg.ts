/** What has been fetched, by address; null where there is no icon. */
const markups = new Map<string, string | null>();
const requests = new Map<string, Promise<string | null>>();

export const getLoadedSvgMarkup = (address: string): string | null => markups.get(address) ?? null;

export function isSvgMarkup(text: string): boolean {
  const start = text.replace(/^\uFEFF/, '').trimStart();
  return start.startsWith('<svg') || (start.startsWith('<?xml') && start.includes('<svg'));
}

async function fetchMarkup(address: string): Promise<string | null> {
  const response = await fetch(address);
  const type = response.headers.get('content-type')?.toLowerCase();
  if (!response.ok || (type && !type.includes('image/svg+xml'))) return null;
  const text = await response.text();
  return isSvgMarkup(text) ? text : null;
}

/** An icon's markup, to be placed in the page itself: only there it takes the theme's colours. Fetched once. */
export function loadThemedSvgMarkup(address: string): Promise<string | null> {
  const known = markups.get(address);
  if (known !== undefined) return Promise.resolve(known);
  const pending = requests.get(address);
  if (pending) return pending;
  const request = fetchMarkup(address)
    .catch(() => null)
    .then((markup) => {
      markups.set(address, markup);
      requests.delete(address);
      return markup;
    });
  requests.set(address, request);
  return request;
}
