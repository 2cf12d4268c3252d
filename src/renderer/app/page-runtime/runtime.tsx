import { createContext, type ReactNode, use, useEffect } from 'react';

/**
 * What pages take from the application around them. The application adds the members that it installs to
 * this interface where it builds the record.
 */
export interface SharedPagesRuntime {
  /** Public links are built on it; without it pages take the window's own origin. */
  publicWebOrigin?: string;
}

const RuntimeContext = createContext<SharedPagesRuntime | null>(null);
let installed: SharedPagesRuntime | null = null;

export function SharedPagesRuntimeProvider(props: { value: SharedPagesRuntime; children: ReactNode }) {
  const { value, children } = props;
  // Pages read the installed copy during their very first render, before any effect has run.
  installed = value;
  useEffect(() => {
    installed = value;
    return () => {
      // A newer provider's runtime is not this one's to clear.
      if (installed === value) installed = null;
    };
  }, [value]);
  return <RuntimeContext value={value}>{children}</RuntimeContext>;
}

export function useSharedPagesRuntime(): SharedPagesRuntime {
  const runtime = use(RuntimeContext);
  if (!runtime) throw new Error('useSharedPagesRuntime: SharedPagesRuntimeProvider not found.');
  return runtime;
}

/** The runtime for code outside components: event handlers, timers, plain functions. */
export function getSharedPagesRuntime(): SharedPagesRuntime {
  if (!installed) throw new Error('getSharedPagesRuntime: no runtime is installed.');
  return installed;
}
