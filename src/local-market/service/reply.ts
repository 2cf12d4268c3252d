/** What the service answers to a request. */
export interface Reply {
  status: number;
  body?: unknown;
  headers?: Record<string, string>;
}
