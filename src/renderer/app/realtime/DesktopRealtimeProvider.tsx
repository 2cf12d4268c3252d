import type { ReactNode } from 'react';
import { RealtimeProvider } from '@/shared-realtime/RealtimeProvider';
import type { RealtimeAccount } from '@/shared-realtime/realtime-session';
import { type AuthState, useAuthStore } from '../../ground/session/auth-store';

/** A window begins with the user as he was remembered; the service may grant him other tiers by now. */
const grantOf = ({ user }: AuthState): string =>
  JSON.stringify([user?.id ?? null, user?.access?.streamProfiles]);

/** Live data follows the signed-in user: the service grants each one the tiers of its sources. */
const account: RealtimeAccount = {
  readStreamProfiles: () => useAuthStore.getState().user?.access?.streamProfiles ?? {},
  onUserChanged: (listener) =>
    useAuthStore.subscribe((next, previous) => {
      if (grantOf(next) !== grantOf(previous)) listener();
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
