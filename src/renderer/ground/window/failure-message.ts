/** What to tell the user of a failed request. */
export function failureMessage(failure: unknown, fallback: string): string {
  // A request that fails before it is signed brings the browser's own words, which are no answer to a user.
  if (failure instanceof TypeError) return failure.message.includes('fetch') ? '网络请求失败' : fallback;
  if (failure instanceof DOMException && failure.name === 'TimeoutError') return '请求超时';
  return (failure instanceof Error && failure.message) || fallback;
}
