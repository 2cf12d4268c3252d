import { createContext, type ReactNode, use } from 'react';

export interface PageNavigation {
  push(url: string): void;
  replace(url: string): void;
  back(): void;
}

const NavigationContext = createContext<PageNavigation | null>(null);
const PathnameContext = createContext('/');
const SearchParamsContext = createContext(new URLSearchParams());

interface RouterProviderProps {
  navigation: PageNavigation;
  pathname: string;
  searchParams: URLSearchParams;
  children: ReactNode;
}

/** Hands the window's route to the pages, which thereby need not know the router. */
export function RouterProvider({ navigation, pathname, searchParams, children }: RouterProviderProps) {
  return (
    <NavigationContext value={navigation}>
      <PathnameContext value={pathname}>
        <SearchParamsContext value={searchParams}>{children}</SearchParamsContext>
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
