export { FormError } from './FormError';
export { type AuthForm, type FormReply, useAuthForm } from './use-auth-form';
export { type TwoStepForm, useTwoStepForm } from './use-two-step-form';
export { type ErrorListener, type SmsScene, useVerifyCode } from './use-verify-code';
export { VerifyCodeField, VerifyCodeInput } from './VerifyCodeField';
export { type PhoneProof, type PhoneVerified, verifyPhone } from './verify-phone';
