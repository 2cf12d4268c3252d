import { createWatchlistHooks } from '@/http/watchlist/create-watchlist-hooks';
import { useAuthStore } from '../../ground/session/auth-store';
import { tellOtherWindows } from './data/other-windows';

/** The watchlist of the signed-in account. */
export const { useWatchlist } = createWatchlistHooks({ useAuthStore, onEdited: tellOtherWindows });
