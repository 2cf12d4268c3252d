import { useSyncExternalStore } from 'react';

/** The themes of theme.css; each is a class of the root element. */
export type ThemeName = 'dark' | 'light' | 'claude';

function readThemeName(): ThemeName {
  const { classList } = document.documentElement;
  return classList.contains('light') ? 'light' : classList.contains('claude') ? 'claude' : 'dark';
}

function watchRootClass(listener: () => void): () => void {
  const observer = new MutationObserver(listener);
  observer.observe(document.documentElement, { attributeFilter: ['class'] });
  return () => observer.disconnect();
}

/** The theme on the screen, for what style variables alone cannot colour. */
export function useThemeName(): ThemeName {
  return useSyncExternalStore(watchRootClass, readThemeName, () => 'dark');
}
