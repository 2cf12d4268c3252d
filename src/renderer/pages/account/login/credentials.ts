import type { ElectronApi, QuorvaneLoginCredentials } from '@/bridge';

/** Keeps the last sign-in of this installation, encrypted by the desktop shell. */
export type CredentialsApi = Pick<
  ElectronApi,
  'readQuorvaneLoginCredentials' | 'saveQuorvaneLoginCredentials'
>;

/** Remembering is a convenience: no failure of it may get in the way of a sign-in. */
export async function readCredentials(api: CredentialsApi | null): Promise<QuorvaneLoginCredentials | null> {
  try {
    return (await api?.readQuorvaneLoginCredentials()) ?? null;
  } catch {
    return null;
  }
}

export async function saveCredentials(api: CredentialsApi | null, credentials: QuorvaneLoginCredentials) {
  try {
    await api?.saveQuorvaneLoginCredentials(credentials);
  } catch {
    // See above.
  }
}

/** Another password takes the place of a kept one; without one the kept password only goes. */
export async function replaceKeptPassword(api: CredentialsApi | null, phone: string, password = '') {
  const kept = await readCredentials(api);
  if (kept?.phone === phone && kept.password) await saveCredentials(api, { ...kept, password });
}

/** The same account signs in with another phone from now on. */
export async function replaceKeptPhone(api: CredentialsApi | null, phone: string, next: string) {
  const kept = await readCredentials(api);
  if (kept?.phone === phone) await saveCredentials(api, { ...kept, phone: next });
}

/** Remembers the phone as soon as a code is on its way to it. While a password is kept, its own phone stays. */
export async function rememberPhone(api: CredentialsApi | null, phone: string) {
  const kept = await readCredentials(api);
  if (kept?.password) return;
  const rememberPassword = kept?.rememberPassword ?? false;
  await saveCredentials(api, { phone, password: '', rememberPhone: true, rememberPassword });
}

/** Whoever signs in by code has no password to keep, and one of another phone must not stand beside his. */
export async function rememberCodeSignIn(api: CredentialsApi | null, phone: string) {
  if ((await readCredentials(api))?.phone === phone) return;
  await saveCredentials(api, { phone, password: '', rememberPhone: true, rememberPassword: false });
}
