import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import type { CodeLoader } from './code-loader';

/** A page whose code is fetched when it is first shown, if it has not come before. */
export function lazyPage<Name extends string, Props = object>(
  load: CodeLoader<Record<Name, ComponentType<Props>>>,
  name: Name,
): LazyExoticComponent<ComponentType<Props>> {
  return lazy(() => {
    const page = load.fetched()?.[name];
    return page ? settled({ default: page }) : load().then((module) => ({ default: module[name] }));
  });
}

/**
 * Gives its value within the call. Were it a promise, React would first show the page's absence, and then keep
 * that on the screen for a third of a second.
 */
function settled<T>(value: T): Promise<T> {
  // biome-ignore lint/suspicious/noThenProperty: React takes every thenable, also one that does not wait
  return { then: (use: (value: T) => void) => use(value) } as Promise<T>;
}
