import { createContext, use } from 'react';

export type SymbolSelection = { productUnd: string; expiration: string };
export type SymbolSelectHandler = (selection: SymbolSelection) => void;

/** Where a page's own product selector says that it takes the products chosen in the global search. */
export const RegistrationContext = createContext<{
  register: (id: string, handler: SymbolSelectHandler) => void;
  unregister: (id: string) => void;
} | null>(null);

export const HandlerContext = createContext<SymbolSelectHandler | null>(null);

/** Takes a product for the page on the screen; null where no page asked for it. */
export const useDesktopSymbolSelectHandler = (): SymbolSelectHandler | null => use(HandlerContext);
