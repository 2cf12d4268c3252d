import { create } from 'zustand';
import {
  type ColorScheme,
  colorSchemeOf,
  TARVIK_THEME_NAMES,
  type TarvikThemeName,
  THEME_STORAGE_KEY,
  toThemeName,
} from './themes';

function readStoredTheme(): TarvikThemeName {
  try {
    return toThemeName(localStorage.getItem(THEME_STORAGE_KEY));
  } catch {
    return toThemeName(null);
  }
}

function storeTheme(name: TarvikThemeName) {
  try {
    localStorage.setItem(THEME_STORAGE_KEY, name);
  } catch {
    // The theme then lasts as long as the window.
  }
}

/** Switches the root's class with transitions held still, or every hovered and focused element would fade. */
function applyTheme(name: TarvikThemeName) {
  const root = document.documentElement;
  root.classList.add('theme-switching');
  root.classList.remove(...TARVIK_THEME_NAMES);
  root.classList.add(name);
  // Reading a computed style makes the browser take the new colours before transitions come back.
  void getComputedStyle(root).color;
  requestAnimationFrame(() => root.classList.remove('theme-switching'));
}

const useThemeStore = create<{ theme: TarvikThemeName }>(() => ({ theme: readStoredTheme() }));

function setTarvikTheme(name: TarvikThemeName) {
  storeTheme(name);
  applyTheme(name);
  useThemeStore.setState({ theme: name });
}

/** Puts the stored theme on the page and follows a choice made in another window; returns the undo. */
export function startThemeSync(): () => void {
  applyTheme(useThemeStore.getState().theme);
  const onStorage = (event: StorageEvent) => {
    if (event.key !== THEME_STORAGE_KEY) return;
    const theme = toThemeName(event.newValue);
    applyTheme(theme);
    useThemeStore.setState({ theme });
  };
  window.addEventListener('storage', onStorage);
  return () => window.removeEventListener('storage', onStorage);
}

export function readTarvikTheme(): TarvikThemeName {
  return useThemeStore.getState().theme;
}

export function useTarvikTheme(): {
  theme: TarvikThemeName;
  colorScheme: ColorScheme;
  setTheme: (name: TarvikThemeName) => void;
} {
  const theme = useThemeStore((state) => state.theme);
  return { theme, colorScheme: colorSchemeOf(theme), setTheme: setTarvikTheme };
}
