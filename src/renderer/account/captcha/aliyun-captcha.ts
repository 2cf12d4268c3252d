import { getElectronAPI } from '../../desktop-bridge';

export interface AliyunCaptchaConfig {
  prefix: string;
  sceneId: string;
  region: string;
}

const publicValue = (name: string): string => String(import.meta.env[name] ?? '').trim();

/** The vendor's captcha as the build sets it up, or null. The desktop build sets nothing up. */
export function getAliyunCaptchaPublicConfig(): AliyunCaptchaConfig | null {
  const prefix = publicValue('VITE_ALIYUN_CAPTCHA_PREFIX');
  const sceneId = publicValue('VITE_ALIYUN_CAPTCHA_SCENE_ID');
  if (!prefix || !sceneId) return null;
  return { prefix, sceneId, region: publicValue('VITE_ALIYUN_CAPTCHA_REGION') || 'cn' };
}

/** Inside the desktop shell the service's own picture is the captcha, whatever the build says. */
export function isAliyunCaptchaEnabled(): boolean {
  if (getElectronAPI()) return false;
  return getAliyunCaptchaPublicConfig() !== null;
}
