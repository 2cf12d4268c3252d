import { randomBytes, randomInt } from 'node:crypto';
import { ServiceFailure } from '../failure';
import { drawCaptcha } from './captcha-picture';

export type SmsScene = 'login' | 'register' | 'reset' | 'delete' | 'change_phone';

interface Entry<T> {
  value: T;
  expiresAt: number;
}

/** Short-lived values under tokens that nobody can guess. */
class TokenBox<T> {
  readonly #entries = new Map<string, Entry<T>>();
  readonly #lifetimeMs: number;

  constructor(lifetimeMs: number) {
    this.#lifetimeMs = lifetimeMs;
  }

  put(value: T): string {
    const now = Date.now();
    for (const [token, entry] of this.#entries) if (entry.expiresAt < now) this.#entries.delete(token);
    const token = randomBytes(18).toString('base64url');
    this.#entries.set(token, { value, expiresAt: now + this.#lifetimeMs });
    return token;
  }

  get(token: string | undefined): T | undefined {
    const entry = token === undefined ? undefined : this.#entries.get(token);
    return entry && entry.expiresAt >= Date.now() ? entry.value : undefined;
  }

  take(token: string | undefined): T | undefined {
    const value = this.get(token);
    if (token !== undefined) this.#entries.delete(token);
    return value;
  }
}

interface SmsCode {
  phone: string;
  scene: SmsScene;
  code: string;
  triesLeft: number;
}

const MINUTE_MS = 60_000;
const CAPTCHA_LETTERS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
const SMS_TRIES = 5;

const digits = (length: number) => Array.from({ length }, () => randomInt(10)).join('');

/** Pictures to read, codes by SMS, and the proofs that a phone was verified. */
export class Verification {
  readonly #captchas = new TokenBox<string>(5 * MINUTE_MS);
  readonly #codes = new TokenBox<SmsCode>(10 * MINUTE_MS);
  readonly #proofs = new TokenBox<{ phone: string; scene: SmsScene }>(10 * MINUTE_MS);
  readonly #deliver: (phone: string, code: string, scene: SmsScene) => void;

  constructor(deliver: (phone: string, code: string, scene: SmsScene) => void) {
    this.#deliver = deliver;
  }

  createCaptcha(): { image: string; captcha_token: string } {
    const answer = Array.from({ length: 4 }, () => CAPTCHA_LETTERS[randomInt(CAPTCHA_LETTERS.length)]).join(
      '',
    );
    return { image: drawCaptcha(answer), captcha_token: this.#captchas.put(answer) };
  }

  /** One picture serves several calls of a form, so an answer stays good until the picture runs out. */
  checkCaptcha(answer: string | undefined, token: string | undefined): void {
    if (!answer) throw captchaFailure('captcha_missing', '请输入图形验证码');
    const expected = this.#captchas.get(token);
    if (expected === undefined) throw captchaFailure('captcha_expired', '图形验证码已过期，请重新输入');
    if (answer.toUpperCase() !== expected) throw captchaFailure('captcha_invalid', '图形验证码错误');
  }

  sendCode(phone: string, scene: SmsScene): string {
    const code = digits(6);
    this.#deliver(phone, code, scene);
    return this.#codes.put({ phone, scene, code, triesLeft: SMS_TRIES });
  }

  checkCode(phone: string, scene: SmsScene, code: string, token: string | undefined): void {
    const sent = this.#codes.get(token);
    if (!sent || sent.phone !== phone || sent.scene !== scene || sent.triesLeft === 0) {
      throw new ServiceFailure(400, '短信验证码已失效，请重新获取');
    }
    if (sent.code !== code) {
      sent.triesLeft -= 1;
      throw new ServiceFailure(400, '短信验证码错误');
    }
    this.#codes.take(token);
  }

  prove(phone: string, scene: SmsScene): string {
    return this.#proofs.put({ phone, scene });
  }

  redeemProof(token: string, phone: string, scene: SmsScene): void {
    const proof = this.#proofs.take(token);
    if (proof?.phone !== phone || proof.scene !== scene) {
      throw new ServiceFailure(400, '验证已过期，请重新验证手机号');
    }
  }
}

function captchaFailure(errorType: string, message: string): ServiceFailure {
  return new ServiceFailure(400, message, { result: { errorType } });
}
