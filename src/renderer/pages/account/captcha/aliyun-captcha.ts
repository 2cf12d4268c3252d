import { getElectronAPI } from '../../../ground/window/desktop-bridge';

export interface AliyunCaptchaConfig {
  prefix: string;
  sceneId: string;
  region: string;
}

/** One challenge as the vendor's script hands it out. */
export interface AliyunInstance {
  show?(): void;
  destroyCaptcha?(): void;
}

interface VendorWindow {
  initAliyunCaptcha?(options: Record<string, unknown>): void;
  AliyunCaptchaConfig?: Pick<AliyunCaptchaConfig, 'region' | 'prefix'>;
}

export const vendorWindow = globalThis as VendorWindow;

const publicValue = (name: string): string => String(import.meta.env[name] ?? '').trim();

/** The vendor's captcha as the build sets it up, or null. The desktop build sets nothing up. */
export function getAliyunCaptchaPublicConfig(): AliyunCaptchaConfig | null {
  const prefix = publicValue('VITE_ALIYUN_CAPTCHA_PREFIX');
  const sceneId = publicValue('VITE_ALIYUN_CAPTCHA_SCENE_ID');
  if (!prefix || !sceneId) return null;
  return { prefix, sceneId, region: publicValue('VITE_ALIYUN_CAPTCHA_REGION') || 'cn' };
}

/** The shell's bridge is there, or the shell names itself to pages. */
const isElectronClient = (): boolean =>
  getElectronAPI() !== null || /electron/i.test(globalThis.navigator?.userAgent ?? '');

/** Inside the desktop shell the service's own picture is the captcha, whatever the build says. */
export function isAliyunCaptchaEnabled(): boolean {
  if (isElectronClient()) return false;
  return getAliyunCaptchaPublicConfig() !== null;
}

let scriptLoad: Promise<void> | null = null;

/** Loads the vendor's script, once per window; a failed load stays failed until the window reloads. */
export function loadAliyunCaptchaScript(): Promise<void> {
  if (typeof document === 'undefined' || vendorWindow.initAliyunCaptcha) return Promise.resolve();
  scriptLoad ??= new Promise((resolve, reject) => {
    const marked = document.querySelector<HTMLScriptElement>('script[data-aliyun-captcha="1"]');
    const script = marked ?? document.createElement('script');
    script.addEventListener('load', () => resolve());
    script.addEventListener('error', () => reject(new Error('阿里云验证码脚本加载失败')));
    if (marked) return;
    script.async = true;
    script.dataset.aliyunCaptcha = '1';
    script.src = publicValue('VITE_ALIYUN_CAPTCHA_SCRIPT');
    document.head.append(script);
  });
  return scriptLoad;
}

/** A readable text for whatever the vendor reports, or none. */
export function pickAliyunMessage(value: unknown): string {
  if (value instanceof Error) return value.message;
  if (typeof value === 'string') return value;
  if (typeof value !== 'object' || value === null) return '';
  const { code, msg, message } = value as Record<string, unknown>;
  const text = typeof msg === 'string' ? msg : message;
  return [code, text].filter((part) => typeof part === 'string' && part !== '').join(': ');
}

export const formatInitError = (value: unknown): string => pickAliyunMessage(value) || '验证码初始化失败';
export const formatVerifyFail = (value: unknown): string => pickAliyunMessage(value) || '验证未通过，请重试';
