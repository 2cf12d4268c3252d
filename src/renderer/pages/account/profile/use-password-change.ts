import { useState } from 'react';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import { isFateUnknown } from '@/http/client/api-error';
import { authApi } from '../../../ground/session/auth-api';
import { AUTH_MESSAGES } from '../../../ground/session/auth-messages';
import { useAuthStore } from '../../../ground/session/auth-store';
import { clientValidate } from '../../../ground/session/auth-validation';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { replaceKeptPassword } from '../login/credentials';

export interface PasswordData {
  currentPassword: string;
  newPassword: string;
  confirmPassword: string;
}

const EMPTY: PasswordData = { currentPassword: '', newPassword: '', confirmPassword: '' };

export function usePasswordChange() {
  const [open, setOpen] = useState(false);
  const [passwordData, setPasswordData] = useState(EMPTY);
  const [error, setError] = useState('');
  const [loading, setLoading] = useState(false);

  const fail = (message: string) => {
    setError(message);
    toast.error('修改失败', { description: message });
  };
  const submit = async () => {
    if (loading) return;
    const { currentPassword, newPassword, confirmPassword } = passwordData;
    setError('');
    const problem =
      clientValidate.password(newPassword) ?? clientValidate.confirmPassword(newPassword, confirmPassword);
    if (problem) return fail(problem);
    setLoading(true);
    const phone = useAuthStore.getState().user?.phone ?? '';
    try {
      await authApi.updateUserPassword({ currentPassword, newPassword });
      void replaceKeptPassword(getElectronAPI(), phone, newPassword);
      setPasswordData(EMPTY);
      setOpen(false);
      toast('修改成功', { description: '密码已更新' });
    } catch (failure) {
      if (isFateUnknown(failure)) {
        void replaceKeptPassword(getElectronAPI(), phone);
        setError(AUTH_MESSAGES.PASSWORD_UNKNOWN);
        toast.warning(AUTH_MESSAGES.PASSWORD_UNKNOWN);
      } else fail(failureMessage(failure, '未知错误'));
    } finally {
      setLoading(false);
    }
  };

  return {
    open,
    passwordData,
    error,
    loading,
    submit,
    setOpen(next: boolean) {
      setOpen(next);
      setError('');
    },
    change(next: PasswordData) {
      setPasswordData(next);
      setError('');
    },
  };
}
