type PageSelect = (resolvedSymbol: string) => void;

let pageSelect: PageSelect | null = null;

/** The page on the screen takes what is chosen in the watchlist; null when it goes. */
export function setWatchlistPageSelect(select: PageSelect | null): void {
  pageSelect = select;
}

export const getWatchlistPageSelect = (): PageSelect | null => pageSelect;
