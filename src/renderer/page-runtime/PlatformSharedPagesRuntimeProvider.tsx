import { type ReactNode, useMemo } from 'react';
import { SharedPagesRuntimeProvider } from '@/shared-pages';
import { createSharedPagesRuntime } from './registry';

interface Props {
  publicWebOrigin?: string;
  children: ReactNode;
}

export function PlatformSharedPagesRuntimeProvider({ publicWebOrigin, children }: Props) {
  const runtime = useMemo(() => ({ ...createSharedPagesRuntime(), publicWebOrigin }), [publicWebOrigin]);
  return <SharedPagesRuntimeProvider value={runtime}>{children}</SharedPagesRuntimeProvider>;
}
