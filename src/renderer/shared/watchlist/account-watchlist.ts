import { createWatchlistHooks } from '@/http/watchlist/create-watchlist-hooks';
import { useAuthStore } from '../../ground/session/auth-store';

/** The watchlist of the signed-in account. */
export const { useWatchlist } = createWatchlistHooks({ useAuthStore });
