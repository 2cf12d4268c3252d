/** Short, sortable by time, unique enough to find one run or one event in a log. */
export function createObservabilityId(): string {
  return `${Date.now().toString(36)}-${Math.random().toString(36).slice(2)}`;
}

export const mainObservabilitySessionId = createObservabilityId();
