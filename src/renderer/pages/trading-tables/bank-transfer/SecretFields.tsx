/*
 * Renders the fund and bank password inputs for one kind of request and keeps their values in the
 * desk's store, under that kind.
 */
import { SecretInput } from './SecretInput';
import type { BankRequestKind, Secrets } from './transfer-state';
import type { BankTransfer } from './use-transfer-desk';

const FIELDS: readonly { key: keyof Secrets; label: string }[] = [
  { key: 'fundPassword', label: '资金账户密码' },
  { key: 'bankPassword', label: '银行账户密码' },
];

/** The two passwords of a request. */
export function SecretFields({ transfer, kind }: { transfer: BankTransfer; kind: BankRequestKind }) {
  const { desk, state, areFieldsDisabled } = transfer;
  // Copies both levels and replaces one key, so a password typed for a deposit leaves those for
  // withdrawal and balance alone. The updater form starts from the newest state rather than from
  // this render's.
  const write = (key: keyof Secrets, value: string) =>
    desk.store.setState(({ secrets }) => ({
      secrets: { ...secrets, [kind]: { ...secrets[kind], [key]: value } },
    }));
  return FIELDS.map(({ key, label }) => (
    <SecretInput
      key={key}
      label={label}
      value={state.secrets[kind][key]}
      disabled={areFieldsDisabled}
      onChange={(value) => write(key, value)}
    />
  ));
}
