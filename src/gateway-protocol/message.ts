export type GatewayData = Readonly<Record<string, unknown>>;

/** The envelope of everything that the main process and the gateway say to each other. */
export interface GatewayMessage<Type extends string = string> {
  readonly type: Type;
  /** Acknowledgements repeat the id of their request; pushes may have none. */
  readonly req_id?: string;
  readonly data?: GatewayData;
}

export function gatewayUrl(host: string, port: number, accessToken: string): string {
  const query = accessToken ? `?token=${encodeURIComponent(accessToken)}` : '';
  return `ws://${host}:${port}${query}`;
}

const PASSWORD_FIELDS = ['fund_password', 'bank_password', 'password', 'old_password', 'new_password'];

/** The data of a request as it may be written to a log: no password, no full bank account. */
export function redactRequestForLog(data: GatewayData): GatewayData {
  const secrets: Record<string, string> = {};
  for (const field of PASSWORD_FIELDS) {
    if (field in data) secrets[field] = '***';
  }
  if (typeof data.bank_account === 'string') secrets.bank_account = maskBankAccount(data.bank_account);
  return Object.keys(secrets).length > 0 ? { ...data, ...secrets } : data;
}

function maskBankAccount(account: string): string {
  return account.length > 8 ? `****${account.slice(-4)}` : '****';
}
