import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

const KEY_BYTES = 32;

export function sealSecret(secret: string): string {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${scryptSync(secret, salt, KEY_BYTES).toString('hex')}`;
}

export function isSecret(given: unknown, sealed: string): boolean {
  const [salt = '', key = ''] = sealed.split(':');
  if (typeof given !== 'string') return false;
  return timingSafeEqual(scryptSync(given, Buffer.from(salt, 'hex'), KEY_BYTES), Buffer.from(key, 'hex'));
}
