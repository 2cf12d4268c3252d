import { Dialog, DialogTitle } from '@/ui/Dialog';
import { PersistentDialogContent } from '@/ui/PersistentDialogContent';
import { ResetPasswordForm } from './ResetPasswordForm';

interface ResetPasswordModalProps {
  isOpen: boolean;
  onClose(): void;
  onSuccess?(): void;
  initialPhone: string;
}

export function ResetPasswordModal({ isOpen, onClose, onSuccess, initialPhone }: ResetPasswordModalProps) {
  return (
    <Dialog open={isOpen} onOpenChange={(open) => !open && onClose()}>
      <PersistentDialogContent className="max-w-90" aria-describedby={undefined}>
        <DialogTitle className="sr-only">重置密码</DialogTitle>
        <ResetPasswordForm
          initialPhone={initialPhone}
          onCancel={onClose}
          onSuccess={() => {
            onSuccess?.();
            onClose();
          }}
        />
      </PersistentDialogContent>
    </Dialog>
  );
}
