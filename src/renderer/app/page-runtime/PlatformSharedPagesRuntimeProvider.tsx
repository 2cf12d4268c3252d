/*
 * Hands the pages below it one record of the registry's hooks and the public origin.
 */
import { type ReactNode, useMemo } from 'react';
import { createSharedPagesRuntime } from './registry';
import { SharedPagesRuntimeProvider } from './runtime';

interface Props {
  publicWebOrigin?: string;
  children: ReactNode;
}

export function PlatformSharedPagesRuntimeProvider({ publicWebOrigin, children }: Props) {
  // A fresh record at each render would rerun the provider's effect.
  const runtime = useMemo(() => ({ ...createSharedPagesRuntime(), publicWebOrigin }), [publicWebOrigin]);
  return <SharedPagesRuntimeProvider value={runtime}>{children}</SharedPagesRuntimeProvider>;
}
