import { create } from 'zustand';
import { persist } from 'zustand/middleware';
import type { DataSource } from '@/http/live/live-contract';

/** The signed-in account as the service describes it. It is kept whole; these are the fields read here. */
export interface AuthUser {
  readonly id: number;
  readonly nickname?: string;
  readonly avatar?: string;
  readonly phone?: string;
  readonly access?: {
    readonly userId?: number;
    /** The delivery tier of each live source; a source without one sends nothing. */
    readonly streamProfiles?: Readonly<Partial<Record<DataSource, string>>>;
  };
  readonly [field: string]: unknown;
}

export interface AuthState {
  readonly user: AuthUser | null;
  /** Nobody has signed in yet, nor has the first account check ended. Later ones go unseen. */
  readonly loading: boolean;
  readonly isAuthenticated: boolean;
  setUser: (user: AuthUser | null) => void;
  clearUser: () => void;
  setAuthLoading: (loading: boolean) => void;
}

export const AUTH_STORAGE_KEY = 'auth-storage';

interface AuthStoreConfig {
  persistConfig?: { name?: string; onRehydrateError?: (storageKey: string) => void };
}

const signedIn = (user: AuthUser | null) => ({ user, isAuthenticated: user !== null });

export function createAuthStore({ persistConfig = {} }: AuthStoreConfig = {}) {
  const name = persistConfig.name || AUTH_STORAGE_KEY;
  return create<AuthState>()(
    persist(
      (set) => ({
        ...signedIn(null),
        loading: true,
        setUser: (user) => set({ ...signedIn(user), loading: false }),
        clearUser: () => set({ ...signedIn(null), loading: false }),
        setAuthLoading: (loading) => set({ loading }),
      }),
      {
        name,
        version: 4,
        partialize: ({ user, isAuthenticated }) => ({ user, isAuthenticated }),
        merge: (stored, current) => ({
          ...current,
          ...signedIn((stored as Partial<AuthState> | undefined)?.user ?? null),
        }),
        onRehydrateStorage: () => (_state, error) => {
          if (error) persistConfig.onRehydrateError?.(name);
        },
      },
    ),
  );
}

/** Every part of a window reads the sign-in state from here. */
export const useAuthStore = createAuthStore();
