import type { LayoutsApi } from '@/http/workspace/layouts-api';

export type TrackedLayouts = ReturnType<typeof trackLayouts>;

/** Knows when a list was asked for before a change that it may or may not show. */
export function trackLayouts(api: LayoutsApi) {
  let changes = 0;
  let stopped = false;
  const underWay = new Set<Promise<unknown>>();

  const tracked =
    <Args extends unknown[], Result>(send: (...args: Args) => Promise<Result>) =>
    (...args: Args): Promise<Result> => {
      changes += 1;
      const request = send(...args);
      const ended = request
        .catch(() => {})
        .then(() => {
          changes += 1;
          underWay.delete(ended);
        });
      underWay.add(ended);
      return untilStopped(request);
    };
  /** An answer that comes after the end would reach the desk of whoever has signed in since. */
  const untilStopped = <Result>(request: Promise<Result>): Promise<Result> =>
    new Promise((resolve, reject) => {
      request.then(
        (result) => stopped || resolve(result),
        (error: unknown) => stopped || reject(error),
      );
    });

  return {
    create: tracked(api.create),
    update: tracked(api.update),
    remove: tracked(api.remove),
    sort: tracked(api.sort),

    stop(): void {
      stopped = true;
    },

    /** Lists that are under way are too old to be taken over. */
    outdateLists(): void {
      changes += 1;
    },

    /** The tabs with all changes of this window; null when another change has overtaken the request. */
    async list() {
      while (underWay.size > 0) await Promise.all(underWay);
      const before = changes;
      const records = await untilStopped(api.list());
      return changes === before ? records : null;
    },
  };
}
