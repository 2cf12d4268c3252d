interface WindowStateSource {
  onChanged(callback: (state: boolean) => void): () => void;
  query(): Promise<boolean>;
}

interface WindowStateFollower {
  onChange(state: boolean): void;
  onQueryFailed?(error: unknown): void;
}

/**
 * Follows one flag of the window. The first answer may come after a change event and then knows less than it
 * does, so an event wins. Returns the undo.
 */
export function followWindowState(source: WindowStateSource, follower: WindowStateFollower): () => void {
  let following = true;
  let changed = false;
  const unsubscribe = source.onChanged((state) => {
    changed = true;
    if (following) follower.onChange(state);
  });
  source.query().then(
    (state) => {
      if (following && !changed) follower.onChange(state);
    },
    (error: unknown) => {
      if (following) follower.onQueryFailed?.(error);
    },
  );
  return () => {
    following = false;
    unsubscribe();
  };
}
