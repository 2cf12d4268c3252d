import type { ReactNode } from 'react';
import { RealtimeProvider } from '@/shared-realtime/RealtimeProvider';
import type { RealtimeAccount } from '@/shared-realtime/realtime-session';
import { useAuthStore } from '../../ground/session/auth-store';

/** Live data follows the signed-in user: the service grants each one the tiers of its sources. */
const account: RealtimeAccount = {
  readStreamProfiles: () => useAuthStore.getState().user?.access?.streamProfiles ?? {},
  onUserChanged: (listener) =>
    useAuthStore.subscribe((next, previous) => {
      if (next.isAuthenticated !== previous.isAuthenticated || next.user?.id !== previous.user?.id)
        listener();
    }),
};

interface DesktopRealtimeProviderProps {
  children: ReactNode;
  clientIdPrefix: string;
}

export function DesktopRealtimeProvider({ children, clientIdPrefix }: DesktopRealtimeProviderProps) {
  return (
    <RealtimeProvider clientIdPrefix={clientIdPrefix} account={account}>
      {children}
    </RealtimeProvider>
  );
}
