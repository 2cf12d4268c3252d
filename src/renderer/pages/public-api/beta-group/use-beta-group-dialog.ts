import { useEffect, useState } from 'react';
import { getServiceSettings } from '@/bridge';
import { DAY_MS } from '@/shared-core/clock';

/** The picture that leads into the chat group; empty while there is none. */
export const BETA_GROUP_QR_CODE_URL = getServiceSettings().betaGroupQrCodeUrl;

const DISMISSED_UNTIL = 'public_api_beta_group_dismissed_until';
const DISMISSED_MS = 7 * DAY_MS;

/** Whoever has closed the invitation is left alone for a week. */
export function shouldAutoOpenBetaGroupDialog(): boolean {
  try {
    const until = Number(localStorage.getItem(DISMISSED_UNTIL) || Number.NaN);
    return !Number.isFinite(until) || Date.now() >= until;
  } catch {
    return true;
  }
}

export function markBetaGroupDialogDismissed(): void {
  try {
    localStorage.setItem(DISMISSED_UNTIL, String(Date.now() + DISMISSED_MS));
  } catch {
    // Then it invites again.
  }
}

/** The invitation opens by itself once its page is ready, if there is a group to show the way to. */
export function usePublicApiBetaGroupDialog(isReady: boolean) {
  const [isOpen, setIsOpen] = useState(false);
  useEffect(() => {
    if (isReady && BETA_GROUP_QR_CODE_URL && shouldAutoOpenBetaGroupDialog()) setIsOpen(true);
  }, [isReady]);
  return { isOpen, setIsOpen };
}
