import type { StoreApi, UseBoundStore } from 'zustand';
import { getSharedPagesRuntime, type SharedPagesRuntime, useSharedPagesRuntime } from './runtime';

type StoreHook = UseBoundStore<StoreApi<unknown>>;

type StoreKey = {
  [Key in keyof SharedPagesRuntime]-?: NonNullable<SharedPagesRuntime[Key]> extends StoreApi<infer _State>
    ? Key
    : never;
}[keyof SharedPagesRuntime];

/**
 * Lets page code use a store of the runtime like a store hook of its own. As a hook it follows the provider;
 * the static operations go to the store that is installed when they are called.
 */
export function createStoreFacade<Key extends StoreKey>(key: Key): NonNullable<SharedPagesRuntime[Key]> {
  const member = (runtime: SharedPagesRuntime) => runtime[key] as unknown as StoreHook;
  const store = () => member(getSharedPagesRuntime());
  // biome-ignore lint/correctness/noComponentHookFactories: facades are made once, at module level
  const useFacade = (...args: unknown[]) =>
    (member(useSharedPagesRuntime()) as (...args: unknown[]) => unknown)(...args);
  const operations: StoreApi<unknown> = {
    getState: () => store().getState(),
    getInitialState: () => store().getInitialState(),
    setState: (...args: unknown[]) => (store().setState as (...args: unknown[]) => void)(...args),
    subscribe: (listener) => store().subscribe(listener),
  };
  return Object.assign(useFacade, operations) as unknown as NonNullable<SharedPagesRuntime[Key]>;
}
