import { useState } from 'react';
import { type AuthForm, type AuthFormOptions, type FormReply, useAuthForm } from './use-auth-form';

type StepOptions<Data, Reply extends FormReply> = Pick<
  AuthFormOptions<Data, Reply>,
  'onSubmit' | 'onSuccess' | 'defaultErrorMessage' | 'requireCaptcha' | 'validate' | 'validationErrorDisplay'
>;

interface TwoStepFormOptions<Data1, Reply1 extends FormReply, Data2, Reply2 extends FormReply> {
  /** Proves the phone; its reply yields the token that the second step carries. */
  step1: StepOptions<Data1, Reply1>;
  step2: StepOptions<Data2, Reply2> & { successMessage?: string };
  extractVerifyToken(reply: Reply1): string | null | undefined;
}

export interface TwoStepForm<Data1, Data2> {
  step: 1 | 2;
  verifyToken: string | null;
  step1Form: AuthForm<Data1>;
  step2Form: AuthForm<Data2>;
  goToStep1(): void;
}

export function useTwoStepForm<Data1, Reply1 extends FormReply, Data2, Reply2 extends FormReply>({
  step1,
  step2,
  extractVerifyToken,
}: TwoStepFormOptions<Data1, Reply1, Data2, Reply2>): TwoStepForm<Data1, Data2> {
  const [verifyToken, setVerifyToken] = useState<string | null>(null);
  const step1Form = useAuthForm<Data1, Reply1>({
    ...step1,
    onSuccess(reply) {
      const token = extractVerifyToken(reply);
      if (token) setVerifyToken(token);
      return step1.onSuccess?.(reply);
    },
  });
  const step2Form = useAuthForm<Data2, Reply2>({ requireCaptcha: false, ...step2 });

  return {
    step: verifyToken === null ? 1 : 2,
    verifyToken,
    step1Form,
    step2Form,
    goToStep1() {
      setVerifyToken(null);
      step1Form.reset();
      step2Form.reset();
    },
  };
}
