import { createContext, type ReactNode, use } from 'react';

export interface PageNavigation {
  push(url: string): void;
  replace(url: string): void;
  back(): void;
}

const NavigationContext = createContext<PageNavigation | null>(null);
const PathnameContext = createContext('/');
const WantedPathnameContext = createContext<string | null>(null);
const SearchParamsContext = createContext(new URLSearchParams());
const LocationKeyContext = createContext('');

interface RouterProviderProps {
  navigation: PageNavigation;
  pathname: string;
  /** The page that was asked for and is still being drawn. */
  wantedPathname?: string | null;
  searchParams: URLSearchParams;
  /** Names the entry in the window's history. */
  locationKey?: string;
  children: ReactNode;
}

/** Hands the window's route to the pages, which thereby need not know the router. */
export function RouterProvider({
  navigation,
  pathname,
  wantedPathname = null,
  searchParams,
  locationKey = '',
  children,
}: RouterProviderProps) {
  return (
    <NavigationContext value={navigation}>
      <PathnameContext value={pathname}>
        <WantedPathnameContext value={wantedPathname}>
          <SearchParamsContext value={searchParams}>
            <LocationKeyContext value={locationKey}>{children}</LocationKeyContext>
          </SearchParamsContext>
        </WantedPathnameContext>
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

/** For what leads to pages: a large one takes a moment, and the press must be seen to have worked meanwhile. */
export function useWantedPathname(): string {
  const pathname = usePathname();
  return use(WantedPathnameContext) ?? pathname;
}

export const useSearchParams = (): URLSearchParams => use(SearchParamsContext);

/** Going back finds the same key, opening the same address anew another one. */
export const useLocationKey = (): string => use(LocationKeyContext);
