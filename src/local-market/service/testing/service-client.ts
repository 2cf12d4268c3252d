/*
 * Lets tests talk to a running service over HTTP and over its MQTT broker. Calls are signed with a
 * client ticket that the first call fetches and the later ones reuse. Listening opens a broker
 * connection of its own, gathers messages until the test is satisfied and closes the connection
 * again, whatever happened.
 */
import mqtt from 'mqtt';
import { canonicalizeSignPath, SERVICE_HEADERS, signRequest } from '@/http/client/service-contract';
import { DEMO_ACCOUNT, type LocalService } from '../local-service';

export interface CallOptions {
  body?: unknown;
  token?: string;
  device?: string;
  headers?: Record<string, string>;
}

export interface LiveMessage {
  topic: string;
  // biome-ignore lint/suspicious/noExplicitAny: tests read whatever fields they expect
  content: any;
}

type ServiceAddress = Pick<LocalService, 'webOrigin' | 'brokerUrl'>;

/** For tests: talks to a running service the way the terminal does. */
export class ServiceClient {
  readonly #service: ServiceAddress;
  /**
   * Fetched once and not renewed, so one client suits tests shorter than a ticket's lifetime.
   */
  #ticket: { ticket_id: string; secret: string } | undefined;

  constructor(service: ServiceAddress) {
    this.#service = service;
  }

  async call(
    method: string,
    path: string,
    { body, token, device = 'test', headers }: CallOptions = {},
    // biome-ignore lint/suspicious/noExplicitAny: tests read whatever fields they expect
  ): Promise<{ status: number; message?: string; result?: any }> {
    const { webOrigin } = this.#service;
    if (!this.#ticket) {
      const reply = await fetch(`${webOrigin}/api/client-ticket`, { method: 'POST' });
      this.#ticket = (await reply.json()).result as { ticket_id: string; secret: string };
    }
    // A string goes out verbatim, which lets a test send malformed JSON. The same text is signed
    // and sent; signing a second serialisation could break the signature. No body is signed as the
    // empty string and left out of the request, since `fetch` refuses a body on GET.
    const text = body === undefined ? '' : typeof body === 'string' ? body : JSON.stringify(body);
    const signed = { method, path: canonicalizeSignPath(`/api/${path}`), body: text };
    // The caller's headers come last, so a test can replace a standard one by using the same name.
    const reply = await fetch(`${webOrigin}/api/${path}`, {
      method,
      ...(text && { body: text }),
      headers: {
        'Content-Type': 'application/json',
        [SERVICE_HEADERS.clientId]: device,
        [SERVICE_HEADERS.ticketId]: this.#ticket.ticket_id,
        [SERVICE_HEADERS.signature]: signRequest(signed, this.#ticket.secret),
        ...(token && { Authorization: `Bearer ${token}` }),
        ...headers,
      },
    });
    // The reply must be JSON, and a `status` field in it would replace the HTTP status.
    return { status: reply.status, ...(await reply.json()) };
  }

  signIn(device: string, password: string = DEMO_ACCOUNT.password) {
    return this.call('POST', 'auth/login/password', {
      body: { phone: DEMO_ACCOUNT.phone, password },
      device,
    });
  }

  /** Subscribes and goes on until the listener has heard enough; yields which topics were refused. */
  async listen(topics: readonly string[], isEnough: (heard: readonly LiveMessage[]) => boolean) {
    const client = await mqtt.connectAsync(this.#service.brokerUrl, { protocolVersion: 4 });
    const heard: LiveMessage[] = [];
    const refused: string[] = [];
    try {
      // Only `isEnough` ends this wait; if it never holds, the test's own time limit has to.
      await new Promise<void>((resolve) => {
        // Attached before subscribing, so that messages arriving right after the subscription are
        // not lost.
        client.on('message', (topic, payload) => {
          heard.push({ topic, content: JSON.parse(payload.toString()) });
          if (isEnough(heard)) resolve();
        });
        client.subscribe([...topics], (_error, _requests, answer) => {
          const granted = (answer?.granted ?? []) as number[];
          // In MQTT 3.1.1 a grant of 128 means refusal: grants of 0 and 128 for two topics refuse
          // the second.
          refused.push(...topics.filter((_, i) => (granted[i] ?? 0) >= 128));
          // Asked here too, so a test that needs no message can finish once the subscription is
          // answered.
          if (isEnough(heard)) resolve();
        });
      });
    } finally {
      await client.endAsync(true);
    }
    return { heard, refused };
  }
}
