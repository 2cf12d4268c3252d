export { FormError } from './FormError';
export { type FormReply, useAuthForm } from './use-auth-form';
export { useTwoStepForm } from './use-two-step-form';
export { type ErrorListener, useVerifyCode } from './use-verify-code';
export { VerifyCodeField, VerifyCodeInput } from './VerifyCodeField';
export { type PhoneProof, type PhoneVerified, verifyPhone } from './verify-phone';
