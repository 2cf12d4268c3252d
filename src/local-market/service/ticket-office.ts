/*
 * Hands out short-lived client tickets and verifies that a request was signed with the secret of
 * one. `issue` stores each secret under a random id; `check` looks it up, recomputes the signature
 * over method, path and body, and throws a `ServiceFailure` naming the reason if anything does not
 * match. Tickets live in memory only, so a restart voids them all.
 */
import { randomBytes, timingSafeEqual } from 'node:crypto';
import {
  canonicalizeSignPath,
  SERVICE_HEADERS,
  SERVICE_STATUS,
  signRequest,
} from '@/http/client/service-contract';
import { ServiceFailure } from './failure';

const TICKET_LIFETIME_S = 1800;

export interface SignedMessage {
  method: string;
  /** as received, with its query */
  url: string;
  headers: Record<string, string | string[] | undefined>;
  body: Uint8Array;
}

/** Issues client tickets and checks the signatures made with them. */
export class TicketOffice {
  readonly #secrets = new Map<string, { secret: string; expiresAt: number }>();

  issue(): { ticket_id: string; secret: string; expires_in: number } {
    const now = Date.now();
    // Expired tickets are swept only here. Deleting from a map while iterating over it is allowed.
    for (const [id, ticket] of this.#secrets) if (ticket.expiresAt < now) this.#secrets.delete(id);
    const ticketId = randomBytes(12).toString('hex');
    const secret = randomBytes(32).toString('hex');
    this.#secrets.set(ticketId, { secret, expiresAt: now + TICKET_LIFETIME_S * 1000 });
    return { ticket_id: ticketId, secret, expires_in: TICKET_LIFETIME_S };
  }

  check({ method, url, headers, body }: SignedMessage): void {
    // Node delivers header names in lower case.
    const ticketId = headers[SERVICE_HEADERS.ticketId.toLowerCase()];
    const signature = headers[SERVICE_HEADERS.signature.toLowerCase()];
    if (typeof ticketId !== 'string' || typeof signature !== 'string') throw rejection('ticket_missing');
    const ticket = this.#secrets.get(ticketId);
    // An unknown id gets the same reason as an expired one, for instance after a restart or a
    // sweep.
    if (!ticket || ticket.expiresAt < Date.now()) throw rejection('ticket_expired');
    const expected = Buffer.from(
      signRequest({ method, path: canonicalizeSignPath(url), body }, ticket.secret),
    );
    const given = Buffer.from(signature);
    // `timingSafeEqual` throws on buffers of different length, so the lengths are compared first.
    if (given.length !== expected.length || !timingSafeEqual(given, expected))
      throw rejection('signature_invalid');
  }
}

function rejection(reason: string): ServiceFailure {
  return new ServiceFailure(SERVICE_STATUS.ticketRejected, '访问凭证无效', { result: { reason } });
}
