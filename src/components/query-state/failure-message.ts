/** What to tell the user of a failed request. */
export function failureMessage(failure: unknown, fallback: string): string {
  // What fails before or after the request proper does so in words of the browser, which tell a user nothing.
  if (failure instanceof TypeError) return failure.message.includes('fetch') ? '网络请求失败' : fallback;
  if (failure instanceof DOMException && failure.name === 'TimeoutError') return '请求超时';
  return (failure instanceof Error && failure.message) || fallback;
}
