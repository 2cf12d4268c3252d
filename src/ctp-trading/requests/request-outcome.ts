/** How something that the gateway was asked for ended, as far as is known. */
export type RequestOutcome =
  | { readonly status: 'sent' }
  | { readonly status: 'refused'; readonly reason: string }
  /** It may have been done: never to be repeated without a look at the list. */
  | { readonly status: 'unknown'; readonly reason: string };
