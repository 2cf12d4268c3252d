import { Dialog, DialogTitle } from '@/ui/Dialog';
import { PersistentDialogContent } from '@/ui/PersistentDialogContent';
import { authActions } from '../../ground/session/account-session';
import { UserProfilePage } from '../../pages/account/profile/UserProfilePage';

interface ProfileDialogProps {
  open: boolean;
  onOpenChange(open: boolean): void;
}

export function ProfileDialog({ open, onOpenChange }: ProfileDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <PersistentDialogContent
        aria-describedby={undefined}
        className="flex h-[min(720px,calc(100vh-2rem))] w-[min(960px,calc(100vw-2rem))] max-w-none flex-col gap-0 overflow-hidden p-0"
      >
        <div className="flex h-11 shrink-0 items-center border-b border-border px-4">
          <DialogTitle>个人设置</DialogTitle>
        </div>
        <div className="min-h-0 flex-1">
          <UserProfilePage
            refreshAuthUser={authActions.refreshAuthUser}
            onLogout={authActions.logoutAuthSession}
          />
        </div>
      </PersistentDialogContent>
    </Dialog>
  );
}
