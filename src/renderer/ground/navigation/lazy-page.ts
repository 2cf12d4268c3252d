import { type ComponentType, createElement, type LazyExoticComponent, lazy } from 'react';
import type { CodeLoader } from './code-loader';

/** No other try begins earlier: React draws again at once what has failed, and would go on for ever. */
const FAILURE_HOLDS_MS = 1000;

/** A page whose code is fetched when it is first shown, if it has not come before. */
export function lazyPage<Name extends string, Props extends object = object>(
  load: CodeLoader<Record<Name, ComponentType<Props>>>,
  name: Name,
): ComponentType<Props> {
  const begin = (): LazyExoticComponent<ComponentType<Props>> =>
    lazy(() => {
      const page: ComponentType<Props> | undefined = load.fetched()?.[name];
      if (page) return settled({ default: page });
      const fetched = load().then((module) => ({ default: module[name] as ComponentType<Props> }));
      // React would hold on to the failure for good, however often the user tries again.
      fetched.catch(() => setTimeout(() => (Page = begin()), FAILURE_HOLDS_MS));
      return fetched;
    });
  let Page = begin();
  return (props) => createElement(Page as ComponentType<Props>, props);
}

/**
 * Gives its value within the call. Were it a promise, React would first show the page's absence, and then keep
 * that on the screen for a third of a second.
 */
function settled<T>(value: T): Promise<T> {
  // biome-ignore lint/suspicious/noThenProperty: React takes every thenable, also one that does not wait
  return { then: (use: (value: T) => void) => use(value) } as Promise<T>;
}
