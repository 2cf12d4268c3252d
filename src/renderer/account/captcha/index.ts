export { isAliyunCaptchaEnabled } from './aliyun-captcha';
export { CaptchaInput, captchaInputProps } from './CaptchaInput';
export { type CaptchaState, useCaptcha } from './use-captcha';
