import { Check, CircleAlert, LockKeyhole } from 'lucide-react';
import type { FormEvent } from 'react';
import { Alert, AlertDescription } from '@/components/Alert';
import { Button } from '@/ui/Button';
import { Dialog, DialogDescription, DialogFooter, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { Label } from '@/ui/Label';
import { PersistentDialogContent } from '@/ui/PersistentDialogContent';
import { Spinner } from '@/ui/Spinner';
import { PasswordInput } from '../fields/PasswordInput';
import type { PasswordData } from './use-password-change';

interface PasswordDialogProps {
  open: boolean;
  onOpenChange(open: boolean): void;
  passwordData: PasswordData;
  passwordLoading: boolean;
  passwordError: string;
  onPasswordDataChange(data: PasswordData): void;
  onPasswordChange(): void;
}

const FIELDS = [
  {
    field: 'currentPassword',
    id: 'current-password',
    label: '当前密码',
    placeholder: '请输入当前密码',
    autoComplete: 'current-password',
  },
  {
    field: 'newPassword',
    id: 'new-password',
    label: '新密码',
    placeholder: '请输入新密码（6-20位字符）',
    autoComplete: 'new-password',
  },
  {
    field: 'confirmPassword',
    id: 'confirm-password',
    label: '确认新密码',
    placeholder: '请再次输入新密码',
    autoComplete: 'new-password',
  },
] as const;

export function PasswordDialog({
  open,
  onOpenChange,
  passwordData,
  passwordLoading,
  passwordError,
  onPasswordDataChange,
  onPasswordChange,
}: PasswordDialogProps) {
  const submit = (event: FormEvent) => {
    event.preventDefault();
    onPasswordChange();
  };
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <PersistentDialogContent className="max-w-100">
        <DialogHeader>
          <DialogTitle className="flex items-center gap-2">
            <LockKeyhole className="size-4" />
            修改密码
          </DialogTitle>
          <DialogDescription>请输入当前密码和新密码。新密码长度应为 6-20 位字符。</DialogDescription>
        </DialogHeader>
        {passwordError && (
          <Alert variant="destructive">
            <CircleAlert />
            <AlertDescription>{passwordError}</AlertDescription>
          </Alert>
        )}
        <form onSubmit={submit} className="grid gap-3" noValidate>
          {FIELDS.map(({ field, id, label, placeholder, autoComplete }) => (
            <div key={id} className="grid gap-1.5">
              <Label htmlFor={id}>{label}</Label>
              <PasswordInput
                id={id}
                placeholder={placeholder}
                autoComplete={autoComplete}
                disabled={passwordLoading}
                value={passwordData[field]}
                onChange={(event) => onPasswordDataChange({ ...passwordData, [field]: event.target.value })}
              />
            </div>
          ))}
          <DialogFooter className="mt-1">
            <Button
              size="sm"
              variant="outline"
              disabled={passwordLoading}
              onClick={() => onOpenChange(false)}
            >
              取消
            </Button>
            <Button size="sm" type="submit" disabled={passwordLoading}>
              {passwordLoading ? <Spinner /> : <Check />}
              {passwordLoading ? '修改中...' : '确认修改'}
            </Button>
          </DialogFooter>
        </form>
      </PersistentDialogContent>
    </Dialog>
  );
}
