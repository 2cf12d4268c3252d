/*
 * Keeps users' saved strategies and prices them on request. Saving, renaming, closing and deleting
 * all read the user's own list, build a new one and put it back whole. Reading by code and pricing
 * go through `visible`, which also admits trades that others made public, so sharing grants
 * reading but no changes. Prices come from the leg pricing beside this module, using a view taken
 * for the request.
 */
import { randomInt } from 'node:crypto';
import { z } from 'zod';
import { type CurrentPricesReply, type ExpiredPricesReply, TRADE_PATHS } from '@/http/trades/trades-contract';
import { formatTime } from '@/shared-core/clock';
import type { User } from '../account/account-book';
import { ServiceFailure } from '../failure';
import type { Look } from '../market-view';
import type { Belonging } from '../personal/belongings';
import { personal, type Route } from '../route';
import { currentPrices, expiredPrices } from './leg-prices';

/**
 * Leaves out i, l, o, 0 and 1, which are easily confused. The 31 characters left give about 8 ×
 * 10^14 codes of length ten.
 */
const CODE_LETTERS = 'abcdefghjkmnpqrstuvwxyz23456789';
const CODE_LENGTH = 10;
/**
 * Bounds the codes of one batch request; a longer list fails validation.
 */
const MOST_CODES = 500;

/**
 * Trimming comes before the length check, so text of blanks only is refused.
 */
const text = z.string().trim().min(1);
const codes = z.array(z.string()).max(MOST_CODES);
/** The client's record of a strategy, or its JSON text; kept as it comes. */
const strategy = z.union([z.looseObject({ items: z.array(z.looseObject({})) }), text]);

/**
 * Unknown top-level keys are dropped by `z.object`, whereas the loose objects inside `strategy`
 * keep theirs.
 */
const newTrade = z.object({
  name: text,
  strategy,
  description: z.string().default(''),
  expiration: z.string(),
  definitionId: z.number(),
  isPublic: z.boolean().default(false),
});

export interface StoredTrade extends z.output<typeof newTrade> {
  code: string;
  userId: number;
  created: string;
  closedAt?: string;
}

/** Strategies that users saved with their opening prices, and what they are worth. */
export function tradeRoutes(look: Look, trades: Belonging<StoredTrade>): Route[] {
  const newCode = (): string =>
    Array.from({ length: CODE_LENGTH }, () => CODE_LETTERS[randomInt(CODE_LETTERS.length)]).join('');
  /** One's own trades, and those that others have made public. */
  const visible = (user: User, wanted: readonly string[]) =>
    trades
      .all()
      .filter(({ code, userId, isPublic }) => wanted.includes(code) && (isPublic || userId === user.id));
  const change = (user: User, code: string, changes: Partial<StoredTrade>) => {
    const own = trades.of(user);
    // Only the user's own list is searched, so changing someone else's public trade ends in the
    // same 404 as an unknown code.
    if (!own.some((trade) => trade.code === code)) throw new ServiceFailure(404, '没有该交易');
    trades.put(
      user,
      own.map((trade) => (trade.code === code ? { ...trade, ...changes } : trade)),
    );
  };
  // Codes that are not among the user's own are ignored, so deleting twice does not fail.
  const remove = (user: User, removed: readonly string[]) =>
    trades.put(
      user,
      trades.of(user).filter(({ code }) => !removed.includes(code)),
    );

  return [
    personal('GET', TRADE_PATHS.saved, ({ user }) => ({ strategies: trades.of(user) })),
    personal('GET', TRADE_PATHS.byCode, ({ user, query }) => visible(user, [query.get('tradeCode') ?? ''])),
    personal(
      'POST',
      TRADE_PATHS.save,
      ({ user, body }) => {
        // The service's own fields follow the body, so a client cannot set them. The time is the
        // market view's, not the system clock's.
        const trade = { ...body, code: newCode(), userId: user.id, created: formatTime(look().at) };
        trades.put(user, [...trades.of(user), trade]);
        return trade;
      },
      { body: newTrade },
    ),
    personal(
      'PUT',
      TRADE_PATHS.updateName,
      ({ user, body }) => change(user, body.tradeCode, { name: body.name }),
      { body: z.object({ tradeCode: text, name: text }) },
    ),
    personal(
      'POST',
      TRADE_PATHS.confirmClose,
      ({ user, body }) =>
        change(user, body.tradeCode, { strategy: body.updatedStrategy, closedAt: formatTime(look().at) }),
      { body: z.object({ tradeCode: text, updatedStrategy: strategy }) },
    ),
    personal('DELETE', TRADE_PATHS.delete, ({ user, query }) => remove(user, [query.get('tradeCode') ?? ''])),
    personal('POST', TRADE_PATHS.deleteBatch, ({ user, body }) => remove(user, body.tradeCodes), {
      body: z.object({ tradeCodes: codes }),
    }),
    personal(
      'POST',
      TRADE_PATHS.currentBatch,
      ({ user, body }): CurrentPricesReply => {
        // One view for the whole batch, so its trades are priced at the same moment. Codes that
        // are unknown or not visible are simply missing from the reply.
        const view = look();
        const found = visible(user, body.codes);
        return Object.fromEntries(found.map((trade) => [trade.code, currentPrices(view, trade)]));
      },
      { body: z.object({ codes }) },
    ),
    personal('GET', TRADE_PATHS.expired, ({ user, params }) => {
      const [trade] = visible(user, [params.code ?? '']);
      // A private trade of another user is reported just like one that does not exist.
      if (!trade) throw new ServiceFailure(404, '没有该交易');
      return expiredPrices(look(), trade);
    }),
    personal(
      'POST',
      TRADE_PATHS.expiredBatch,
      ({ user, body }): ExpiredPricesReply => {
        // A visible trade that is still running appears with an empty object, unlike an unknown
        // code, which does not appear.
        const view = look();
        const found = visible(user, body.codes);
        return Object.fromEntries(found.map((trade) => [trade.code, expiredPrices(view, trade)]));
      },
      { body: z.object({ codes }) },
    ),
  ];
}
