import { randomBytes } from 'node:crypto';
import type { User } from '../account/account-book';
import type { Belonging } from '../personal/belongings';

/** What an account calls the public API with. */
export interface ApiAccess {
  key: string;
  /** Under this the account's calls are written down, whichever key it has. */
  id: string;
}

type Owner = Pick<User, 'id'>;

const newKey = () => `qt_${randomBytes(24).toString('base64url')}`;

/** The keys of the public API, one for each account that asked for it. */
export class KeyRing {
  readonly #keys: Belonging<ApiAccess>;
  readonly #endedListeners = new Set<(key: string) => void>();

  constructor(keys: Belonging<ApiAccess>) {
    this.#keys = keys;
  }

  of(user: Owner): ApiAccess | undefined {
    return this.#keys.of(user)[0];
  }

  /** Who calls with a key. */
  find(key: string | undefined): ApiAccess | undefined {
    return this.#keys.all().find((access) => access.key === key);
  }

  /** An account that has a key keeps it. */
  provide(user: Owner): ApiAccess {
    return this.of(user) ?? this.#put(user, { key: newKey(), id: randomBytes(9).toString('base64url') });
  }

  replace(user: Owner): ApiAccess {
    const former = this.provide(user);
    const access = this.#put(user, { ...former, key: newKey() });
    this.#end(former);
    return access;
  }

  /** Before an account goes. */
  remove(user: Owner): void {
    const access = this.of(user);
    this.#keys.put(user, []);
    if (access) this.#end(access);
  }

  /** Tells of each key that was replaced or went with its account. */
  onEnded(listener: (key: string) => void): void {
    this.#endedListeners.add(listener);
  }

  #end({ key }: ApiAccess): void {
    for (const listener of this.#endedListeners) listener(key);
  }

  #put(user: Owner, access: ApiAccess): ApiAccess {
    this.#keys.put(user, [access]);
    return access;
  }
}
