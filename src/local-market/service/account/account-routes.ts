/*
 * Builds the route table for web accounts: each entry pairs a path with a handler and, where it
 * takes input, a zod schema for the body. Handlers of `personal` routes work on the signed-in
 * `user`, while `open` ones find the account from the body, if they need one. Refusals are thrown
 * as `ServiceFailure`. A text-message code is either checked directly, at login and registration,
 * or first exchanged for a verify token, which password reset, account deletion and phone change
 * then redeem.
 */
import { z } from 'zod';
import { INVITATION_PATHS, ACCOUNT_PATHS as paths } from '@/http/account/account-contract';
import { ServiceFailure } from '../failure';
import { STREAM_PROFILE } from '../live/topics';
import type { Belongings } from '../personal/belongings';
import type { KeyRing } from '../public-api/key-ring';
import { open, personal, type Route } from '../route';
import type { AccountBook, User } from './account-book';
import type { AvatarFolder } from './avatar-folder';
import type { Verification } from './verification';

export interface AccountServices {
  accounts: AccountBook;
  verification: Verification;
  avatars: AvatarFolder;
  belongings: Belongings;
  keys: KeyRing;
  /** Wire names of the live sources that a user may follow. */
  streamSources: readonly string[];
}

/**
 * Eleven digits, the first 1 and the second 3 to 9. Password login takes any non-empty text
 * instead, so an odd number gets the same answer there as an unknown one.
 */
const phone = z.string().regex(/^1[3-9]\d{9}$/, '无效的手机号码');
/**
 * Applies only where a password is set; fields that carry an existing one have no minimum length.
 */
const password = z.string().min(8, '密码长度不能少于8位');
const text = z.string().min(1);
/**
 * What a code or verify token is meant for. The scene given when sending must be the one that the
 * later step checks: `login` and `register` are checked with the code, the other three when a
 * token is redeemed.
 */
const scene = z.enum(['login', 'register', 'reset', 'delete', 'change_phone']);
const proof = { captchaCode: z.string().optional(), captchaToken: z.string().optional() };
const sms = { ...proof, smsToken: z.string().optional() };
const client = { clientType: z.string().optional() };

/** Sign-in, registration, profile and all that belongs to a web account. */
export function accountRoutes({
  accounts,
  verification,
  avatars,
  belongings,
  keys,
  streamSources,
}: AccountServices): Route[] {
  // Picks the fields that clients may see, so the password hash and the inviter stay out. The
  // avatar is stored as a file name and becomes an address for the origin of the call. Each stream
  // source is mapped to the same profile: sources "a" and "b" give an object with the keys a and
  // b, both holding `STREAM_PROFILE`.
  const publicUser = (user: User, origin: string) => ({
    id: user.id,
    phone: user.phone,
    nickname: user.nickname,
    avatar: avatars.address(user.avatar, origin),
    access: {
      userId: user.id,
      streamProfiles: Object.fromEntries(streamSources.map((source) => [source, STREAM_PROFILE])),
    },
  });
  // Shared by both logins and by registration. It starts a new session on each call, which may end
  // an older one.
  const signIn = (user: User, call: { clientId: string; origin: string }) => ({
    clientToken: accounts.signIn(user, call.clientId),
    user: publicUser(user, call.origin),
  });
  const registered = (number: string): User => {
    const user = accounts.findByPhone(number);
    if (!user) throw new ServiceFailure(400, '该手机号尚未注册');
    return user;
  };

  return [
    open('GET', paths.captchaGenerate, () => verification.createCaptcha()),
    open(
      'POST',
      paths.captchaVerify,
      ({ body }) => verification.checkCaptcha(body.captchaCode, body.captchaToken),
      {
        body: z.object(proof),
      },
    ),
    open(
      'POST',
      paths.smsSend,
      ({ body }) => {
        // A signed-in user proves a new phone by the code alone.
        if (body.type !== 'change_phone') verification.checkCaptcha(body.captchaCode, body.captchaToken);
        // Only these two scenes need an existing account at this point. For `register`, a number
        // already in use is refused by the registration routes.
        if (body.type === 'login' || body.type === 'reset') registered(body.phone);
        return { smsToken: verification.sendCode(body.phone, body.type) };
      },
      { body: z.object({ phone, type: scene.default('login'), ...proof }) },
    ),
    open(
      'POST',
      paths.smsVerify,
      ({ body }) => {
        // The result is not looked at, so a wrong code has to throw here; otherwise the next line
        // would hand out a token for an unproven phone.
        verification.checkCode(body.phone, body.type, body.code, body.smsToken);
        return { verifyToken: verification.prove(body.phone, body.type) };
      },
      { body: z.object({ phone, code: text, type: scene.default('login'), ...sms }) },
    ),
    open(
      'POST',
      paths.loginPassword,
      ({ body, ...call }) => {
        const user = accounts.findByPhone(body.phone);
        // An unknown number and a wrong password share one answer, so this route does not tell
        // which of them was wrong.
        if (!user || !accounts.passwordMatches(user, body.password)) {
          throw new ServiceFailure(400, '手机号或密码错误');
        }
        return signIn(user, call);
      },
      { body: z.object({ phone: text, password: text, ...proof, ...client }) },
    ),
    open(
      'POST',
      paths.loginSms,
      ({ body, ...call }) => {
        const user = registered(body.phone);
        verification.checkCode(body.phone, 'login', body.code, body.smsToken);
        return signIn(user, call);
      },
      { body: z.object({ phone, code: text, ...sms, ...client }) },
    ),
    open('POST', paths.loginCaptchaRequired, () => ({ required: false })),
    open('GET', paths.externalLogin, () => {
      throw new ServiceFailure(404, '暂不支持外部登录');
    }),
    open(
      'POST',
      paths.registerCheckPhone,
      ({ body }) => {
        if (accounts.findByPhone(body.phone)) throw new ServiceFailure(409, '该手机号已注册');
      },
      { body: z.object({ phone }) },
    ),
    open(
      'POST',
      paths.register,
      ({ body, ...call }) => {
        // An empty invitation code counts as none, but a wrong one stops the registration instead
        // of being dropped. Every check comes before `create`, so a refused call leaves no user
        // behind.
        const inviter = body.invitation_code ? accounts.findByInvitation(body.invitation_code) : undefined;
        if (body.invitation_code && !inviter) throw new ServiceFailure(400, '邀请码无效，请确认后重试');
        if (accounts.findByPhone(body.phone)) throw new ServiceFailure(409, '该手机号已注册');
        verification.checkCode(body.phone, 'register', body.code, body.smsToken);
        const user = accounts.create({
          phone: body.phone,
          password: body.password,
          ...(inviter && { inviterId: inviter.id }),
        });
        return signIn(user, call);
      },
      {
        body: z.object({
          phone,
          password,
          code: text,
          share_invitation_token: z.string().optional(),
          invitation_code: z.string().optional(),
          ...sms,
          ...client,
        }),
      },
    ),
    open(
      'POST',
      paths.resetPassword,
      ({ body }) => {
        // The proof is tied to both phone and scene, so a token obtained for deletion or a phone
        // change does not fit here.
        verification.redeemProof(body.verifyToken, body.phone, 'reset');
        accounts.setPassword(registered(body.phone), body.newPassword);
      },
      { body: z.object({ phone, verifyToken: text, newPassword: password }) },
    ),
    open(
      'POST',
      paths.logout,
      ({ token }) => {
        // Without a token there is nothing to end, and the call still succeeds. Sessions on other
        // devices go on.
        if (token) accounts.signOut(token);
      },
      { unsigned: true },
    ),
    personal('GET', paths.authUser, ({ user, origin }) => ({ user: publicUser(user, origin) })),
    personal(
      'POST',
      paths.deleteAccount,
      ({ body, user }) => {
        // Compared before the proof is redeemed, so a mistyped number does not reach that step.
        if (body.phone !== user.phone) throw new ServiceFailure(400, '手机号与当前账户不符');
        verification.redeemProof(body.verifyToken, body.phone, 'delete');
        accounts.remove(user);
        // `accounts` clears only the user and the sessions, so keys and belongings must be removed
        // here as well. Ids can be given out again, and whatever is still filed under one would
        // pass to the next holder.
        keys.remove(user);
        belongings.remove(user);
      },
      { body: z.object({ phone, verifyToken: text, captchaCode: z.string().optional() }) },
    ),

    personal('GET', paths.userProfile, ({ user, origin }) => ({
      user: { ...publicUser(user, origin), profiles: user.basicProfile ? { basic: user.basicProfile } : {} },
    })),
    personal(
      'PUT',
      paths.userProfile,
      ({ body, user }) => {
        // Replaces all three fields at once, `profile_data` as a whole rather than merged with the
        // old one. The avatar arrives as sent by the client and is reduced to the name that
        // `publicUser` later turns into an address.
        accounts.update(user, {
          nickname: body.nickname.trim(),
          avatar: avatars.nameOf(body.avatar),
          basicProfile: body.profile_data,
        });
      },
      {
        body: z.object({
          nickname: z.string().trim().min(1, '昵称不能为空').max(20, '昵称长度不能超过20个字符'),
          avatar: z.string(),
          profile_data: z.record(z.string(), z.unknown()),
        }),
      },
    ),
    personal('POST', paths.userAvatar, async ({ user, form, origin }) => {
      const picture = form?.get('avatar');
      // Covers a call without a form, a form without the field and a field that holds plain text.
      if (!(picture instanceof Blob)) throw new ServiceFailure(400, '未上传文件');
      // Saves the picture but leaves the user record alone; the profile route is what writes its
      // `avatar`.
      return { avatarUrl: avatars.address(await avatars.save(user.id, picture), origin) };
    }),
    personal(
      'PUT',
      paths.userPassword,
      ({ body, user }) => {
        if (!accounts.passwordMatches(user, body.currentPassword))
          throw new ServiceFailure(400, '当前密码错误');
        accounts.setPassword(user, body.newPassword);
      },
      { body: z.object({ currentPassword: z.string(), newPassword: password }) },
    ),
    personal(
      'PUT',
      paths.userPhone,
      ({ body, user }) => {
        // The proof is for the new number, not for the one on the account.
        verification.redeemProof(body.verifyToken, body.phone, 'change_phone');
        const owner = accounts.findByPhone(body.phone);
        // `update` does not look for duplicates, so this check keeps phones unique. Confirming
        // one's own present number is allowed.
        if (owner && owner.id !== user.id) throw new ServiceFailure(409, '该手机号已被其他账户使用');
        accounts.update(user, { phone: body.phone });
      },
      { body: z.object({ phone, verifyToken: text }) },
    ),

    open('GET', INVITATION_PATHS.validate, ({ params }) => {
      // A missing code becomes an empty string, which matches no five-character code. An unknown
      // code is a normal answer here, `valid: false`, not a failure.
      const inviter = accounts.findByInvitation(params.code ?? '');
      return inviter ? { valid: true, invitation: { inviter_id: inviter.id } } : { valid: false };
    }),
    personal('POST', INVITATION_PATHS.shareToken, ({ user }) => ({ token: user.invitationCode })),
    open(
      'POST',
      INVITATION_PATHS.shareTokenValidate,
      ({ body }) => ({ valid: !!accounts.findByInvitation(body.token) }),
      {
        body: z.object({ token: text }),
      },
    ),
    personal('POST', INVITATION_PATHS.generate, ({ user }) => ({ code: user.invitationCode })),
    personal(
      'POST',
      INVITATION_PATHS.redeem,
      ({ user, body }) => {
        const inviter = accounts.findByInvitation(body.code);
        // A user's own code is refused with the same answer as an unknown one.
        if (!inviter || inviter.id === user.id) throw new ServiceFailure(400, '邀请码无效，请确认后重试');
        // An inviter is set once. Somebody who registered with a code already has one and gets the
        // 409 here.
        if (user.inviterId !== undefined) throw new ServiceFailure(409, '已使用过邀请码');
        accounts.update(user, { inviterId: inviter.id });
      },
      { body: z.object({ code: text }) },
    ),
    personal('GET', INVITATION_PATHS.invitations, ({ user }) => ({ code: user.invitationCode })),
    personal('GET', INVITATION_PATHS.history, () => ({ items: [] })),
  ];
}
