import {
  createContext,
  type ReactNode,
  use,
  useCallback,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';

export type SymbolSelection = { productUnd: string; expiration: string };
export type SymbolSelectHandler = (selection: SymbolSelection) => void;

type Registration = { id: string; handler: SymbolSelectHandler };

/** Where a page's own product selector says that it takes the products chosen in the global search. */
export const RegistrationContext = createContext<{
  register: (id: string, handler: SymbolSelectHandler) => void;
  unregister: (id: string) => void;
} | null>(null);

export const HandlerContext = createContext<SymbolSelectHandler | null>(null);

/** Stands around the frame with its search and the pages with their selectors. */
export function DesktopSymbolSelectProvider({ children }: { children: ReactNode }) {
  const [registrations, setRegistrations] = useState<readonly Registration[]>([]);
  const register = useCallback((id: string, handler: SymbolSelectHandler) => {
    setRegistrations((all) => [...all.filter((one) => one.id !== id), { id, handler }]);
  }, []);
  const unregister = useCallback((id: string) => {
    setRegistrations((all) => (all.some((one) => one.id === id) ? all.filter((one) => one.id !== id) : all));
  }, []);
  const channel = useMemo(() => ({ register, unregister }), [register, unregister]);
  return (
    <RegistrationContext value={channel}>
      <HandlerContext value={registrations.at(-1)?.handler ?? null}>{children}</HandlerContext>
    </RegistrationContext>
  );
}

/** Takes the products of the global search for as long as the caller is on the screen and has a handler. */
export function useRegisterDesktopSymbolSelect(handler: SymbolSelectHandler | undefined): void {
  const channel = use(RegistrationContext);
  const id = useId();
  const latest = useRef(handler);
  useLayoutEffect(() => {
    latest.current = handler;
  });

  // A selector that is drawn again keeps its place: it must not overtake one that has come later.
  const takes = handler !== undefined;
  useLayoutEffect(() => {
    if (!channel || !takes) return;
    channel.register(id, (selection) => latest.current?.(selection));
    return () => channel.unregister(id);
  }, [channel, takes, id]);
}

/** Takes a product for the page on the screen; null where no page asked for it. */
export const useDesktopSymbolSelectHandler = (): SymbolSelectHandler | null => use(HandlerContext);
