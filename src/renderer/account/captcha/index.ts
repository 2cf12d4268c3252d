export { CaptchaInput, captchaInputProps } from './CaptchaInput';
export { type CaptchaState, useCaptcha } from './use-captcha';
export { type CaptchaProvider, useCaptchaChallenge } from './use-captcha-challenge';
