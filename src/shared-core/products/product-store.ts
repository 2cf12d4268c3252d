import { persist } from 'zustand/middleware';
import { createStore, type StateCreator } from 'zustand/vanilla';
import { formatYYYYMM } from '../instruments/expiry';
import { listsMonth, resolveExpirationForProfile } from './product-expiry';
import type { ProductProfile } from './product-profile';
import { resolveProductSelection } from './product-selection';

export interface ProductStoreState {
  status: 'idle' | 'empty' | 'ready';
  profile: ProductProfile | null;
  productKey: string;
  /** YYYYMM; has a meaning only while `status` is "ready" */
  expiration: string | null;
  select: (profile: ProductProfile, expiration?: string | null) => void;
  setExpiration: (expiration: string) => void;
  resolveFromCatalog: (profiles: readonly ProductProfile[]) => void;
}

type Selection = Pick<ProductStoreState, 'status' | 'profile' | 'productKey' | 'expiration'>;

const isSameSelection = (a: Selection, b: Selection) =>
  a.status === b.status &&
  a.profile === b.profile &&
  a.productKey === b.productKey &&
  a.expiration === b.expiration;

const productState: StateCreator<ProductStoreState> = (set, get) => {
  const change = (next: Selection) => {
    if (!isSameSelection(get(), next)) set(next);
  };
  return {
    status: 'idle',
    profile: null,
    productKey: '',
    expiration: null,

    select: (profile, expiration) => {
      const next = resolveExpirationForProfile(profile, expiration);
      change({ status: 'ready', profile, productKey: profile.productOpt, expiration: next });
    },

    setExpiration: (value) => {
      const { profile, expiration } = get();
      const next = formatYYYYMM(value);
      if (next === '' || next === expiration || (profile && !listsMonth(profile, next))) return;
      set({ expiration: next });
    },

    resolveFromCatalog: (profiles) => {
      const { productKey, expiration } = get();
      const selection = resolveProductSelection(profiles, { productKey, expiration });
      // An empty catalogue may be a passing one: what the page wants stays for the next.
      change(selection.status === 'empty' ? { ...selection, expiration } : selection);
    },
  };
};

export interface ProductStoreConfig {
  persistConfig?: { name: string };
}

/** The current product and month of a page; the choice outlives the page, the catalogue's data doesn't. */
export function createProductStore({ persistConfig }: ProductStoreConfig = {}) {
  if (!persistConfig) return createStore(productState);
  return createStore<ProductStoreState>()(
    persist(productState, {
      name: persistConfig.name,
      version: 2,
      partialize: ({ productKey, expiration }) => ({ productKey, expiration }),
    }),
  );
}
