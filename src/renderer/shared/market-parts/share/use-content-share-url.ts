import { useQuery } from '@tanstack/react-query';
import { SECOND_MS } from '@/shared-core/clock';
import { type AuthState, useAuthStore } from '../../../ground/session/auth-store';
import { invitationsApi } from '../../../ground/session/invitations-api';
import { WEB_ORIGIN } from '../../../ground/window/web-origin';
import { buildContentShareUrl } from './share-url';

const signedInUser = ({ isAuthenticated, user }: AuthState) => (isAuthenticated ? user?.id : undefined);

async function fetchShareToken(userId: number | undefined): Promise<string> {
  const { token } = await invitationsApi.shareToken();
  // One account's token must not stand in another's links.
  if (signedInUser(useAuthStore.getState()) !== userId) throw new Error('账号已切换，请重新分享');
  return token;
}

/** The public address of some content, in the user's name once his token is there, or cannot be had. */
export function useContentShareUrl(source: string): { url: string; ready: boolean } {
  const userId = useAuthStore(signedInUser);
  const hasUser = userId !== undefined;
  const { data: token, isPending } = useQuery({
    queryKey: ['content-share-token', userId],
    queryFn: () => fetchShareToken(userId),
    enabled: hasUser,
    staleTime: 60 * SECOND_MS,
    gcTime: 0,
  });
  const origin = WEB_ORIGIN || window.location.origin;
  const url = buildContentShareUrl(source, origin, hasUser ? token : undefined);
  return { url, ready: !hasUser || !isPending };
}
