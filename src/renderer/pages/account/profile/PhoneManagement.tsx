import { Smartphone } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import { settleChange } from '@/http/client/settle-change';
import { Button } from '@/ui/Button';
import { Dialog, DialogDescription, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { Label } from '@/ui/Label';
import { PersistentDialogContent } from '@/ui/PersistentDialogContent';
import { useLifetime } from '@/ui/use-lifetime';
import { authApi } from '../../../ground/session/auth-api';
import { AUTH_MESSAGES } from '../../../ground/session/auth-messages';
import { clientValidate } from '../../../ground/session/auth-validation';
import { whileSignedIn } from '../../../ground/session/while-signed-in';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { PhoneInput } from '../fields/PhoneInput';
import { FormError } from '../forms/FormError';
import { VerifyCodeField } from '../forms/VerifyCodeField';
import { replaceKeptPhone } from '../login/credentials';
import { InfoCard } from './InfoCard';

interface PhoneManagementProps {
  currentPhone: string | undefined;
  refreshAuthUser(): Promise<void>;
}

/** Binds a phone to the account or puts another one in its place. */
export function PhoneManagement({ currentPhone, refreshAuthUser }: PhoneManagementProps) {
  const [changeOpen, setChangeOpen] = useState(false);
  const [phone, setPhone] = useState('');
  const [code, setCode] = useState('');
  const [error, setError] = useState<string | null>(null);
  const [submitting, setSubmitting] = useState(false);
  const signal = useLifetime();

  const setDialog = (open: boolean) => {
    setChangeOpen(open);
    setPhone('');
    setCode('');
    setError(null);
  };
  const submit = async (event: FormEvent) => {
    event.preventDefault();
    const problem = clientValidate.phone(phone) ?? clientValidate.verifyCode(code);
    if (problem) return setError(problem);
    setSubmitting(true);
    setError(null);
    try {
      const proof = authApi.verifySmsCode({ phone, code, type: 'change_phone' });
      const { verifyToken } = await whileSignedIn(proof);
      if (!verifyToken) throw new Error('手机号验证失败，请重新获取验证码');
      const settled = settleChange(() => authApi.changeUserPhone({ phone, verifyToken }).then(() => true), {
        signal,
        onUnknown: () => setError(AUTH_MESSAGES.OUTCOME_UNKNOWN),
        mayBeRepeated: true,
        look: async () => (await authApi.userInfo()).user?.phone === phone || undefined,
      }).then(() => {
        if (currentPhone) void replaceKeptPhone(getElectronAPI(), currentPhone, phone);
      });
      await whileSignedIn(settled);
      await refreshAuthUser();
      toast(currentPhone ? '手机号修改成功' : '手机号绑定成功');
      setDialog(false);
    } catch (failure) {
      setError(failureMessage(failure, '手机号修改失败'));
    } finally {
      setSubmitting(false);
    }
  };

  return (
    <InfoCard
      icon={Smartphone}
      title="登录手机号"
      description={
        currentPhone
          ? `当前绑定：${currentPhone}。修改时只需验证新手机号。`
          : '当前未绑定手机号，可直接验证并绑定新手机号。'
      }
    >
      <Button size="sm" variant="outline" onClick={() => setDialog(true)}>
        {currentPhone ? '更换' : '绑定'}
      </Button>
      <Dialog open={changeOpen} onOpenChange={setDialog}>
        <PersistentDialogContent className="max-w-90">
          <DialogHeader>
            <DialogTitle>{currentPhone ? '更换手机号' : '绑定手机号'}</DialogTitle>
            <DialogDescription>
              输入并验证新手机号，验证成功后将替换当前手机号，无需验证原手机号或图形验证码。
            </DialogDescription>
          </DialogHeader>
          <form onSubmit={submit} className="grid gap-3" noValidate>
            <div className="grid gap-1.5">
              <Label htmlFor="change-phone">新手机号</Label>
              <PhoneInput
                id="change-phone"
                inputMode="numeric"
                placeholder="请输入11位手机号"
                value={phone}
                onChange={(text) => {
                  setPhone(text);
                  setError(null);
                }}
                disabled={submitting}
              />
            </div>
            <VerifyCodeField
              id="change-phone-code"
              compact
              scene="change_phone"
              phone={phone}
              value={code}
              onChange={(text) => {
                setCode(text);
                setError(null);
              }}
              disabled={submitting}
            />
            <FormError message={error} />
            <Button type="submit" disabled={submitting}>
              {submitting ? '提交中...' : '确认'}
            </Button>
          </form>
        </PersistentDialogContent>
      </Dialog>
    </InfoCard>
  );
}
