import { createContext, type ReactNode, use } from 'react';

export interface PageNavigation {
  push(url: string): void;
  replace(url: string): void;
  back(): void;
}

const NavigationContext = createContext<PageNavigation | null>(null);
const PathnameContext = createContext('/');
const SearchParamsContext = createContext(new URLSearchParams());
const LocationKeyContext = createContext('');

interface RouterProviderProps {
  navigation: PageNavigation;
  pathname: string;
  searchParams: URLSearchParams;
  /** Names the entry in the window's history. */
  locationKey?: string;
  children: ReactNode;
}

/** Hands the window's route to the pages, which thereby need not know the router. */
export function RouterProvider({
  navigation,
  pathname,
  searchParams,
  locationKey = '',
  children,
}: RouterProviderProps) {
  return (
    <NavigationContext value={navigation}>
      <PathnameContext value={pathname}>
        <SearchParamsContext value={searchParams}>
          <LocationKeyContext value={locationKey}>{children}</LocationKeyContext>
        </SearchParamsContext>
      </PathnameContext>
    </NavigationContext>
  );
}

export function useNavigation(): PageNavigation {
  const navigation = use(NavigationContext);
  if (!navigation) throw new Error('useNavigation: RouterProvider not found.');
  return navigation;
}

export const usePathname = (): string => use(PathnameContext);

export const useSearchParams = (): URLSearchParams => use(SearchParamsContext);

/** Going back finds the same key, opening the same address anew another one. */
export const useLocationKey = (): string => use(LocationKeyContext);
