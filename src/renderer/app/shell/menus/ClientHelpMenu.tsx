import { type ReactNode, useCallback, useEffect, useState } from 'react';
import type { HelpAction } from '@/bridge';
import { toast } from '@/components/toast/toast';
import { DropdownMenuItem, DropdownMenuSeparator } from '@/ui/DropdownMenu';
import { IssueReportDialog } from '../../../ground/log-upload/IssueReportDialog';
import { useNavigation } from '../../../ground/navigation/navigation';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import teaching from '../../../pages/teaching/teaching.page';
import { checkUpdate, useDesktopUpdater } from '../../updater/updater-client';
import { ClientHelpMenuShell } from './ClientHelpMenuShell';
import { openHelpLink, TARVIK_HELP_LINKS } from './help-links';
import { UpdatePrompt } from './UpdatePrompt';

function useAppVersion(): string {
  const [version, setVersion] = useState('');
  useEffect(() => {
    getElectronAPI()
      ?.getSystemInfo()
      .then(({ appVersion }) => setVersion(appVersion))
      // Then the menu does without it.
      .catch(() => {});
  }, []);
  return version;
}

/** The help of the user menu, and of the application menu where the system has one. */
export function ClientHelpMenu({ children }: { children: (submenu: ReactNode) => ReactNode }) {
  const { push } = useNavigation();
  const { status, startDownload } = useDesktopUpdater();
  const appVersion = useAppVersion();
  const [contactOpen, setContactOpen] = useState(false);
  const [reportOpen, setReportOpen] = useState(false);
  const [updateOpen, setUpdateOpen] = useState(false);

  const lookForUpdate = useCallback(async () => {
    const result = await checkUpdate();
    if (result.status === 'error') toast.error(result.message);
    else if (result.status === 'no-update') toast.message('已是最新版本');
    // The main process sees to a forced update by itself.
    else if (!result.forceUpdate) setUpdateOpen(true);
  }, []);

  useEffect(() => {
    const actions: Record<HelpAction, () => void> = {
      teaching: () => push(teaching.path),
      'report-issue': () => setReportOpen(true),
      contact: () => setContactOpen(true),
      'check-update': lookForUpdate,
      disclaimer: () => openHelpLink(TARVIK_HELP_LINKS.disclaimer),
      privacy: () => openHelpLink(TARVIK_HELP_LINKS.privacy),
    };
    return getElectronAPI()?.onAppMenuHelpAction((action) => actions[action]?.());
  }, [push, lookForUpdate]);

  return (
    <ClientHelpMenuShell
      leadingMenuItems={<DropdownMenuItem onSelect={() => push(teaching.path)}>教程文档</DropdownMenuItem>}
      trailingMenuItems={
        <>
          <DropdownMenuSeparator />
          <DropdownMenuItem
            disabled={status === 'downloading' || status === 'downloaded'}
            onSelect={() => void lookForUpdate()}
          >
            检查更新
          </DropdownMenuItem>
        </>
      }
      appVersion={appVersion}
      contactOpen={contactOpen}
      onContactOpenChange={setContactOpen}
      onIssueReportOpen={() => setReportOpen(true)}
      issueReportDialog={<IssueReportDialog open={reportOpen} onOpenChange={setReportOpen} />}
      extraDialogs={
        <UpdatePrompt
          open={updateOpen}
          onOpenChange={setUpdateOpen}
          onDownload={() => void startDownload()}
        />
      }
    >
      {children}
    </ClientHelpMenuShell>
  );
}
