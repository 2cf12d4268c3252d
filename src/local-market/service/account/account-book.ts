/*
 * Keeps accounts and their sign-in sessions in two tables of one record file. Signing in stores a
 * session under the digest of a fresh token and hands out the token itself, which later calls
 * present to be turned back into a user. A session points to its user by id alone, so removing a
 * user has to clear the sessions too. Lookups by phone or invitation code scan the whole table and
 * take the first match, which relies on both staying unique.
 */
import { createHash, randomBytes, randomInt, scryptSync, timingSafeEqual } from 'node:crypto';
import { ServiceFailure } from '../failure';
import type { RecordFile, Table } from '../record-file';

export interface User {
  id: number;
  phone: string;
  nickname: string;
  /** A file name below "avatars/", or empty. */
  avatar: string;
  /** scrypt, as "salt:hash". */
  password: string;
  basicProfile: Record<string, unknown> | undefined;
  invitationCode: string;
  inviterId: number | undefined;
}

export interface Session {
  userId: number;
  clientId: string;
  startedAt: number;
  /**
   * Set when newer sign-ins push the session out; the row stays so that `authenticate` can name
   * the reason.
   */
  revoked?: boolean;
}

export interface NewUser {
  phone: string;
  password: string;
  nickname?: string;
  inviterId?: number;
}

/** A user is signed in on this many devices at once; a further sign-in ends the oldest session. */
const MAX_ACTIVE_SESSIONS = 3;

const DAY_MS = 86_400_000;
/**
 * 32 characters, without I, O, 0 and 1, which are easily misread; five of them give 32^5 =
 * 33,554,432 codes.
 */
const INVITATION_LETTERS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

/**
 * Unsalted on purpose: the same token must always give the same key, or its session could not be
 * looked up.
 */
const digest = (token: string) => createHash('sha256').update(token).digest('hex');

/** Users and their sessions. Tokens are kept as digests only. */
export class AccountBook {
  readonly #users: Table<User>;
  readonly #sessions: Table<Session>;
  readonly #sessionLifetimeMs: number;

  constructor(records: RecordFile, sessionLifetimeMs = 30 * DAY_MS) {
    this.#users = records.table<User>('users');
    this.#sessions = records.table<Session>('sessions');
    this.#sessionLifetimeMs = sessionLifetimeMs;
  }

  findByPhone(phone: string): User | undefined {
    return this.#users.values().find((user) => user.phone === phone);
  }

  findByInvitation(code: string): User | undefined {
    // Codes are made of capitals and digits only, so raising the input accepts "ab2cd" for
    // "AB2CD".
    return this.#users.values().find((user) => user.invitationCode === code.toUpperCase());
  }

  create({ phone, password, nickname, inviterId }: NewUser): User {
    if (this.findByPhone(phone)) throw new ServiceFailure(409, '该手机号已注册');
    // The first user gets 1001, later ones the highest id plus one. Removing the newest user
    // therefore frees that id for the next.
    const id = Math.max(1000, ...this.#users.values().map((user) => user.id)) + 1;
    const user: User = {
      id,
      phone,
      nickname: nickname ?? `用户${phone.slice(-4)}`,
      avatar: '',
      password: hashPassword(password),
      basicProfile: undefined,
      invitationCode: this.#newInvitationCode(),
      inviterId,
    };
    this.#users.set(String(id), user);
    return user;
  }

  update(user: User, change: Partial<User>): User {
    // The whole record is written from the `user` passed in, so that must be the current one. A
    // key present in `change` with the value undefined overwrites the old value.
    const changed = { ...user, ...change };
    this.#users.set(String(user.id), changed);
    return changed;
  }

  setPassword(user: User, password: string): void {
    this.update(user, { password: hashPassword(password) });
  }

  remove(user: User): void {
    // Sessions left behind would open the account of whoever receives the same id next.
    for (const [id] of this.#sessionsOf(user)) this.#sessions.delete(id);
    this.#users.delete(String(user.id));
  }

  passwordMatches(user: User, password: string): boolean {
    const [salt = '', hash = ''] = user.password.split(':');
    // The salt goes in as its hex text, just as `hashPassword` used it. Both must ask for 32
    // bytes, since `timingSafeEqual` throws on unequal lengths.
    return timingSafeEqual(Buffer.from(hash, 'hex'), scryptSync(password, salt, 32));
  }

  /** Begins a session on a device and returns its token; an earlier session of the same device ends. */
  signIn(user: User, clientId: string): string {
    const active = this.#sessionsOf(user).filter(([, session]) => !session.revoked);
    for (const [id, session] of active) {
      if (clientId && session.clientId === clientId) this.#sessions.delete(id);
    }
    const others = active
      .filter(([, session]) => !clientId || session.clientId !== clientId)
      .sort(([, a], [, b]) => b.startedAt - a.startedAt);
    // The newest two stay, and the new session makes three. With others started at 10, 20 and 30,
    // the one from 10 is revoked. An empty `clientId` matches no device, so all active sessions
    // count here.
    for (const [id, session] of others.slice(MAX_ACTIVE_SESSIONS - 1)) {
      this.#sessions.set(id, { ...session, revoked: true });
    }
    const token = randomBytes(24).toString('base64url');
    this.#sessions.set(digest(token), { userId: user.id, clientId, startedAt: Date.now() });
    return token;
  }

  signOut(token: string): void {
    this.#sessions.delete(digest(token));
  }

  /** The user of a token, or the 401 that says why there is none. */
  authenticate(token: string | undefined): { user: User; session: Session } {
    if (!token) throw unauthorized('login_required', '请先登录');
    const session = this.#sessions.get(digest(token));
    const user = session && this.#users.get(String(session.userId));
    if (!session || !user) throw unauthorized('login_required', '请先登录');
    if (session.revoked) {
      throw unauthorized('session_revoked', '账号已在其他设备登录', {
        maxActiveSessions: MAX_ACTIVE_SESSIONS,
      });
    }
    // Counted from the sign-in and not extended by use; a session exactly as old as the lifetime
    // still passes.
    if (Date.now() - session.startedAt > this.#sessionLifetimeMs) {
      throw unauthorized('token_expired', '登录已过期，请重新登录');
    }
    return { user, session };
  }

  #sessionsOf(user: User): [string, Session][] {
    return this.#sessions.entries().filter(([, session]) => session.userId === user.id);
  }

  #newInvitationCode(): string {
    for (;;) {
      const code = Array.from(
        { length: 5 },
        () => INVITATION_LETTERS[randomInt(INVITATION_LETTERS.length)],
      ).join('');
      if (!this.findByInvitation(code)) return code;
    }
  }
}

function hashPassword(password: string): string {
  const salt = randomBytes(16).toString('hex');
  return `${salt}:${scryptSync(password, salt, 32).toString('hex')}`;
}

function unauthorized(reason: string, message: string, more: Record<string, unknown> = {}): ServiceFailure {
  return new ServiceFailure(401, message, { result: { reason, ...more } });
}
