import { expect, it } from 'vitest';
import type { QuorvaneLoginCredentials } from '@/bridge';
import { type CredentialsApi, rememberCodeSignIn, rememberPhone } from './credentials';

const OWN = { phone: '13800138000', password: 'secret', rememberPhone: true, rememberPassword: true };
const WITHOUT_PASSWORD = { ...OWN, password: '' };
const OTHER = { phone: '13900139000', password: '', rememberPhone: true, rememberPassword: false };

it.each([
  ['a code sent to another phone', rememberPhone, OWN, OWN],
  ['a code sent to another phone', rememberPhone, WITHOUT_PASSWORD, { ...OTHER, rememberPassword: true }],
  ['another phone, signed in by code,', rememberCodeSignIn, OWN, OTHER],
  ['a first sign-in by code', rememberCodeSignIn, null, OTHER],
  [
    'the same phone, signed in by code,',
    rememberCodeSignIn,
    { ...OWN, phone: OTHER.phone },
    { ...OWN, phone: OTHER.phone },
  ],
])(
  'never keeps a password beside a phone that is not its own: %s',
  async (_case, remember, before, after) => {
    let record: QuorvaneLoginCredentials | null = before;
    const api = {
      readQuorvaneLoginCredentials: async () => record,
      saveQuorvaneLoginCredentials: async (next) => {
        record = next;
      },
    } as CredentialsApi;
    await remember(api, OTHER.phone);
    expect(record).toEqual(after);
  },
);
