import { createWatchlistHooks } from '@/http/queries';
import { useAuthStore } from '../account/session';

/** The watchlist of the signed-in account. */
export const { useWatchlist } = createWatchlistHooks({ useAuthStore });
