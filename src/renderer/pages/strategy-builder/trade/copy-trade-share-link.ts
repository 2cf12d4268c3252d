import { toast } from '@/components/toast/toast';
import { type AuthState, useAuthStore } from '../../../ground/session/auth-store';
import { invitationsApi } from '../../../ground/session/invitations-api';
import { WEB_ORIGIN } from '../../../ground/window/web-origin';
import { buildContentShareUrl } from '../../../shared/market-parts/share/share-url';
import { trackShareLinkCopied } from '../../../shared/market-parts/share/track-share';

const NOTICE_MS = 2000;
const signedInUser = ({ isAuthenticated, user }: AuthState) => (isAuthenticated ? user?.id : undefined);

/** The user's own mark for links; a link goes without it when it can't be had, or belongs to another user by then. */
async function fetchToken(): Promise<string | undefined> {
  const userId = signedInUser(useAuthStore.getState());
  if (userId === undefined) return undefined;
  const token = await invitationsApi.shareToken().then(
    (reply) => reply.token,
    () => undefined,
  );
  return signedInUser(useAuthStore.getState()) === userId ? token : undefined;
}

/** Copies a saved trade's public link; tells whether it could. */
export async function copyTradeShareLink(
  code: string,
  origin = WEB_ORIGIN || window.location.origin,
): Promise<boolean> {
  let hasInvite = false;
  const text = fetchToken().then((token) => {
    hasInvite = token !== undefined;
    const url = buildContentShareUrl(`/trade?tradeId=${encodeURIComponent(code)}`, origin, token);
    return new Blob([url], { type: 'text/plain' });
  });
  // Written within the click itself, or the clipboard refuses.
  const isCopied = await navigator.clipboard.write([new ClipboardItem({ 'text/plain': text })]).then(
    () => true,
    () => false,
  );
  if (isCopied) toast('链接已复制', { duration: NOTICE_MS });
  else toast.error('复制失败', { duration: NOTICE_MS });
  trackShareLinkCopied({
    share_kind: 'trade',
    source: 'trade_share_link_fallback',
    path: '/trade',
    has_share_invite: hasInvite,
    outcome: isCopied ? 'success' : 'failed',
  });
  return isCopied;
}
