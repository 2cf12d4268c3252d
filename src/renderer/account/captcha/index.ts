export { CaptchaInput, captchaInputProps } from './CaptchaInput';
export { concernsCaptcha, placeCaptchaFailure, replaceExpiredCaptcha } from './captcha-failure';
export { type CaptchaState, useCaptcha } from './use-captcha';
export { type CaptchaProvider, useCaptchaChallenge } from './use-captcha-challenge';
