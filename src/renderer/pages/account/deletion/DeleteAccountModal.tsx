import { Dialog, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { PersistentDialogContent } from '@/ui/PersistentDialogContent';
import { DeleteAccountForm } from './DeleteAccountForm';

interface DeleteAccountModalProps {
  isOpen: boolean;
  onClose(): void;
  userPhone: string;
  onLogout(): Promise<void>;
}

export function DeleteAccountModal({ isOpen, onClose, userPhone, onLogout }: DeleteAccountModalProps) {
  return (
    <Dialog open={isOpen} onOpenChange={(open) => !open && onClose()}>
      <PersistentDialogContent
        className="max-h-[90%] max-w-[min(500px,calc(100%-2rem))]"
        aria-describedby={undefined}
      >
        <DialogHeader>
          <DialogTitle className="text-destructive">注销账户</DialogTitle>
        </DialogHeader>
        <DeleteAccountForm onSuccess={onClose} onCancel={onClose} userPhone={userPhone} onLogout={onLogout} />
      </PersistentDialogContent>
    </Dialog>
  );
}
