type Finish = () => Promise<unknown>;

/** Nobody waits longer for a service that doesn't answer. */
const LIMIT_MS = 3000;

const finishers = new Set<Finish>();

/** Has the work done before the user signs out or ends the app, while the service still knows him. */
export function onSessionEnding(finish: Finish): () => void {
  finishers.add(finish);
  return () => void finishers.delete(finish);
}

/** Resolves when all have finished, or after three seconds; never fails. */
export async function finishSession(): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, LIMIT_MS);
  });
  await Promise.race([Promise.allSettled([...finishers].map((finish) => finish())), limit]);
  clearTimeout(timer);
}
