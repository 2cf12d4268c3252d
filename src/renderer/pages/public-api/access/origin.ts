import { getServiceSettings } from '@/bridge';

/** Where the public data API is, without a trailing slash. */
export const PUBLIC_API_ORIGIN = getServiceSettings().publicApiOrigin;

/** Names a request in reports, without what was asked for. */
export function publicApiRequestPath(url: string): string {
  return URL.canParse(url) ? new URL(url).pathname : url.split('?')[0] || url;
}
