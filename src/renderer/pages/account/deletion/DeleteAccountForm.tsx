import { type FormEvent, useState } from 'react';
import { toast } from '@/components/toast/toast';
import { settleChange } from '@/http/client/settle-change';
import { Button } from '@/ui/Button';
import { authApi } from '../../../ground/session/auth-api';
import { AUTH_MESSAGES, DEFAULT_ERROR_MESSAGES } from '../../../ground/session/auth-messages';
import { clientValidate } from '../../../ground/session/auth-validation';
import { whileSignedIn } from '../../../ground/session/while-signed-in';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { replaceExpiredCaptcha } from '../captcha/captcha-failure';
import { useCaptchaChallenge } from '../captcha/use-captcha-challenge';
import { PhoneField } from '../fields/PhoneField';
import { FormError } from '../forms/FormError';
import { isPhoneFree } from '../forms/is-phone-free';
import type { FormReply } from '../forms/use-auth-form';
import { useTwoStepForm } from '../forms/use-two-step-form';
import { VerifyCodeField } from '../forms/VerifyCodeField';
import { type PhoneProof, type PhoneVerified, verifyPhone } from '../forms/verify-phone';
import { replaceKeptPassword } from '../login/credentials';

interface DeleteAccountFormProps {
  onSuccess(): void;
  onCancel(): void;
  /** The account's phone; a bound one can neither be changed nor replaced here. */
  userPhone?: string;
  onLogout(): Promise<void>;
}

/** Proves the phone by an SMS code, then asks for the last time. */
export function DeleteAccountForm({ onSuccess, onCancel, userPhone = '', onLogout }: DeleteAccountFormProps) {
  const [phone, setPhone] = useState(userPhone);
  const [code, setCode] = useState('');

  const { step, verifyToken, step1Form, step2Form, goToStep1 } = useTwoStepForm<
    PhoneProof,
    PhoneVerified,
    void,
    FormReply
  >({
    step1: {
      validate: (proof) => clientValidate.phone(proof.phone) ?? clientValidate.verifyCode(proof.code),
      defaultErrorMessage: DEFAULT_ERROR_MESSAGES.VERIFY_CODE,
      onSubmit: (proof) => verifyPhone('delete', proof),
    },
    step2: {
      defaultErrorMessage: DEFAULT_ERROR_MESSAGES.DELETE_ACCOUNT,
      async onSubmit(_data, place) {
        const deletion = { phone, verifyToken: verifyToken ?? '', captchaCode: '' };
        const deleted = { success: true };
        const settled = settleChange(() => authApi.deleteAccount(deletion).then(() => deleted), {
          ...place,
          mayBeRepeated: true,
          // An account without a phone of its own leaves no such trace.
          look: async () => (userPhone && (await isPhoneFree(phone)) ? deleted : undefined),
        }).then(() => void replaceKeptPassword(getElectronAPI(), phone));
        await whileSignedIn(settled);
        return deleted;
      },
      async onSuccess() {
        toast(AUTH_MESSAGES.DELETE_ACCOUNT_SUCCESS, { duration: 3000 });
        await onLogout();
        onSuccess();
      },
    },
    extractVerifyToken: (reply) => reply.verifyToken,
  });
  const { captcha } = step1Form;
  const { loading } = step === 1 ? step1Form : step2Form;
  const challenge = useCaptchaChallenge(captcha, { disabled: loading });

  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (step === 1) {
      if (phone && code) void step1Form.handleSubmit({ phone, code, captchaCode: captcha.captchaCode });
    } else if (verifyToken) {
      void step2Form.handleSubmit();
    }
  };

  return (
    <form onSubmit={submit} className="grid gap-3" noValidate>
      {step === 1 ? (
        <>
          <p className="text-muted-foreground">注销后将删除您的账户及所有相关数据，此操作不可恢复</p>
          <PhoneField
            id="delete-phone"
            label="手机号验证"
            value={phone}
            onChange={setPhone}
            disabled={userPhone !== '' || loading}
          />
          {challenge.field}
          <VerifyCodeField
            id="delete-code"
            compact
            scene="delete"
            phone={phone}
            value={code}
            onChange={setCode}
            requireCaptcha
            captchaCode={captcha.captchaCode}
            onRequireCaptcha={challenge.request}
            onError={(message, { errorType }) => {
              toast.error(message);
              replaceExpiredCaptcha(captcha, errorType);
            }}
            disabled={loading}
          />
        </>
      ) : (
        <>
          <h3 className="text-base font-semibold text-destructive">确认注销账户？</h3>
          <p className="text-muted-foreground">
            您即将注销账户，所有数据将被删除且无法恢复。请确认您已了解此操作的后果。
          </p>
          <div className="grid gap-1 rounded-md border border-destructive/40 bg-destructive-soft p-3">
            <p className="font-semibold">最后确认：</p>
            <p>• 手机号：{phone}</p>
            <p>• 验证码：{code}</p>
            <p>• 此操作无法撤销</p>
          </div>
        </>
      )}
      <FormError message={step === 1 ? step1Form.error : step2Form.error} />
      <div className="flex justify-end gap-2">
        <Button
          size="sm"
          variant="outline"
          disabled={step === 2 && loading}
          onClick={step === 1 ? onCancel : goToStep1}
        >
          取消
        </Button>
        <Button
          size="sm"
          variant="destructive"
          type="submit"
          disabled={loading || (step === 1 && (!phone || code.length !== 6))}
        >
          {loading ? (step === 1 ? '验证中...' : '注销中...') : '确认注销'}
        </Button>
      </div>
    </form>
  );
}
