/** Takes sign-in tokens and ports out of an address before it leaves for an outside service. */
export function stripSensitiveUrlParams(url: string): string {
  if (!URL.canParse(url)) return url;
  const parsed = new URL(url);
  const { searchParams } = parsed;
  if (!searchParams.has('token') && !searchParams.has('port')) return url;
  searchParams.delete('token');
  searchParams.delete('port');
  return parsed.href;
}
