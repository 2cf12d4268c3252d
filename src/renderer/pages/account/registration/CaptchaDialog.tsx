import type { FormEvent } from 'react';
import { Button } from '@/ui/Button';
import { Dialog, DialogDescription, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { PersistentDialogContent } from '@/ui/PersistentDialogContent';
import { CaptchaInput, captchaInputProps } from '../captcha/CaptchaInput';
import type { CaptchaState } from '../captcha/use-captcha';

interface CaptchaDialogProps {
  open: boolean;
  captcha: CaptchaState;
  onConfirm(): void;
  onCancel(): void;
}

export function CaptchaDialog({ open, captcha, onConfirm, onCancel }: CaptchaDialogProps) {
  const submit = (event: FormEvent) => {
    event.preventDefault();
    // The dialog lives inside the form's component tree, and events bubble along that tree.
    event.stopPropagation();
    onConfirm();
  };
  return (
    <Dialog open={open} onOpenChange={(next) => !next && onCancel()}>
      <PersistentDialogContent className="max-w-80">
        <DialogHeader>
          <DialogTitle>安全验证</DialogTitle>
          <DialogDescription>输入图中的字符后发送短信验证码</DialogDescription>
        </DialogHeader>
        <form onSubmit={submit} className="grid gap-3" noValidate>
          <CaptchaInput {...captchaInputProps(captcha)} hideLabel compact />
          <Button type="submit" disabled={!captcha.captchaCode}>
            发送验证码
          </Button>
        </form>
      </PersistentDialogContent>
    </Dialog>
  );
}
