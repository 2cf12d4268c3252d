/**
 * What the client and the Quorvane service agree on: paths, headers, statuses, limits, the request
 * signature and the names of the live sources. Both sides import this table, so neither can drift.
 */
import { hmacSha256, sha256, toHex } from './sha256';

/** Stands between the web origin and every path below. */
export const API_PREFIX = '/api';
/** Where market research is read: unsigned, and in an envelope of its own. */
export const BUSINESS_API_PREFIX = '/api/b2b/v1';

/** Variable segments are appended by the caller, percent-encoded. */
export const SERVICE_PATHS = {
  clientTicket: 'client-ticket',

  captchaGenerate: 'captcha/generate',
  captchaVerify: 'captcha/verify',
  smsSend: 'sms/send',
  smsVerify: 'sms/verify',
  loginPassword: 'auth/login/password',
  loginSms: 'auth/login',
  loginCaptchaRequired: 'auth/login/captcha-required',
  register: 'auth/register',
  registerCheckPhone: 'auth/register/check-phone',
  resetPassword: 'auth/reset-password',
  logout: 'auth/logout',
  authUser: 'auth/user',
  deleteAccount: 'auth/delete-account',
  externalLogin: 'auth/external-login',
  userProfile: 'user/profile',
  userAvatar: 'user/avatar',
  userPassword: 'user/password',
  userPhone: 'user/phone',

  invitations: 'invitations',
  invitationsHistory: 'invitations/history',
  invitationsGenerate: 'invitations/generate',
  invitationsRedeem: 'invitations/redeem',
  /** followed by the invitation code */
  invitationsValidate: 'invitations/validate',
  shareToken: 'invitations/share-token',
  shareTokenValidate: 'invitations/share-token/validate',

  referenceFilters: 'reference/filters',
  productProfiles: 'reference/product-profiles',
  futureProfiles: 'reference/future-profiles',

  watchlist: 'watchlist',
  watchlistItems: 'watchlist/items',
  watchlistOrder: 'watchlist/order',

  /** followed by the layout's id to change or delete one */
  layouts: 'tarvik/layouts',
  layoutsSort: 'tarvik/layouts/sort',
  /** followed by the template's id to change or delete one */
  templates: 'tarvik/templates',
  templatesFromLayout: 'tarvik/templates/from-layout',
  templatesImport: 'tarvik/templates/import',

  /** followed by the product and "latest", "strikes" or "replay" */
  gammaExposure: 'gex',
  /** followed by the product and "contracts", or an expiry and "snapshots" */
  gammaExposureHistory: 'gex-history',
} as const;

/** Answer to `referenceFilters`. */
export interface ReferenceFiltersReply {
  sectors: { sector: string; sector_alias: string }[];
  exchanges: { exchange: string; exchange_name: string }[];
}

export interface WatchlistItem {
  id: number;
  group_id: number;
  /** "M" follows the front month, "M:202509" stays */
  symbol: string;
  exchange: string;
  name: string;
  sector: string;
  sort_order: number;
  created_at: string;
  updated_at: string;
}

/** Answer to `watchlist`. */
export interface WatchlistSnapshot {
  group: { id: number } | null;
  items: WatchlistItem[];
}

export const SERVICE_HEADERS = {
  clientId: 'X-Client-Id',
  ticketId: 'X-Ticket-Id',
  signature: 'X-Sign',
} as const;

/** Statuses with a meaning of their own. */
export const SERVICE_STATUS = {
  unauthorized: 401,
  notFound: 404,
  validationFailed: 422,
  tooManyRequests: 429,
  /** with a `reason` in the result: the client ticket is no longer accepted, sign again with a new one */
  ticketRejected: 460,
  cancelled: 499,
} as const;

/** `reason` in the result of a 401 answer. */
export const AUTH_FAILURE_REASONS = ['login_required', 'token_expired', 'session_revoked'] as const;
export type AuthFailureReason = (typeof AUTH_FAILURE_REASONS)[number];

export const REQUEST_TIMEOUT_MS = 15_000;
export const BATCH_REQUEST_TIMEOUT_MS = 60_000;
export const TICKET_TIMEOUT_MS = 15_000;

/** Path and query as they are signed: the path percent-decoded, the query exactly as sent. */
export function canonicalizeSignPath(pathWithQuery: string): string {
  const mark = pathWithQuery.indexOf('?');
  const path = mark < 0 ? pathWithQuery : pathWithQuery.slice(0, mark);
  const query = mark < 0 ? '' : pathWithQuery.slice(mark);
  try {
    return decodeURIComponent(path) + query;
  } catch {
    return path + query;
  }
}

export interface SignedRequest {
  method: string;
  /** canonical, with the API prefix, for example "/api/history?symbol=IF2406" */
  path: string;
  /** the body as sent; empty for forms and requests without one */
  body: string | Uint8Array;
}

/** The value of the signature header: both sides compute it from the ticket's secret. */
export function signRequest({ method, path, body }: SignedRequest, secret: string): string {
  const utf8 = new TextEncoder();
  const bodyHash = toHex(sha256(typeof body === 'string' ? utf8.encode(body) : body));
  const canonical = `${method.toUpperCase()}\n${path}\n${bodyHash}`;
  return toHex(hmacSha256(utf8.encode(secret), utf8.encode(canonical)));
}

/** Wire names of the live sources: a topic segment, the envelope's `s` and the key in `streamProfiles`. */
export const DATA_SOURCES = {
  DATAVIEW: 'dataview',
  FITTERPORT: 'fitterport',
  OPTIONGREEKS: 'optiongreeks',
  OPTIONFLOW: 'optionflow',
  CTAMAP: 'ctamap',
} as const;
export type DataSource = (typeof DATA_SOURCES)[keyof typeof DATA_SOURCES];

export const STREAM_TOPIC_PREFIX = 'zent/stream';
/** Where the broker answers WebSocket connections. */
export const BROKER_PATH = '/mqtt';

/** Tells the other devices of a user that the stored layouts changed. */
export const layoutsChangedTopic = (userId: number): string => `zent/user/${userId}/tarvik/layouts/changed`;
