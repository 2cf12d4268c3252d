import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { CtpWebSocketManager, type GatewayConnectionConfig } from './ctp-web-socket-manager';
import type { GatewaySocket } from './gateway-socket';

let sockets: (GatewaySocket & { readyState: number; url: string; sent: string[] })[];
let log: string;

/** The test opens and closes the sockets. */
function openConnection(config: Partial<GatewayConnectionConfig> = {}) {
  const write = (...parts: unknown[]) => {
    log += JSON.stringify(parts);
  };
  return new CtpWebSocketManager({
    host: 'h',
    port: 9100,
    accessToken: 'secret',
    logger: { debug: write, info: write, warn: write, error: write },
    createSocket(url) {
      const sent: string[] = [];
      const socket = {
        url,
        sent,
        readyState: 0,
        onopen: null,
        onmessage: null,
        onerror: null,
        onclose: null,
        onpong: null,
        ping: () => {},
        send: (text: string) => sent.push(text),
        close: () => vi.waitFor(() => end(sockets.indexOf(socket))),
      };
      sockets.push(socket);
      return socket;
    },
    ...config,
  });
}

function open(index: number): void {
  sockets[index]!.readyState = 1;
  sockets[index]!.onopen?.();
}

function end(index: number): void {
  sockets[index]!.readyState = 3;
  sockets[index]!.onclose?.({ code: 1006, reason: '', wasClean: false });
}

beforeEach(() => {
  vi.useFakeTimers();
  sockets = [];
  log = '';
});
afterEach(() => vi.useRealTimers());

describe('the gateway connection', () => {
  it('tries the next port when one does not open, and names the first when none does', async () => {
    const onError = vi.fn();
    const connection = openConnection({ maxPortAttempts: 2, onError });
    const failing = connection.connect().catch((error: Error) => error.message);
    for (const index of [0, 1]) {
      await vi.waitFor(() => expect(sockets).toHaveLength(index + 1));
      sockets[index]!.onerror?.(new Error('refused'));
      end(index);
    }
    expect(await failing).toBe('连接失败: h:9100, closeCode=1006, reason=-');
    expect(sockets.map(({ url }) => url)).toEqual(['ws://h:9100?token=secret', 'ws://h:9101?token=secret']);
    expect([onError.mock.calls.length, connection.getStatus()]).toEqual([1, 'error']);
    expect(log).not.toContain('secret');
  });

  it('lets a newer connect replace an older one', async () => {
    const connection = openConnection();
    const first = connection.connect().catch((error: Error) => error.message);
    await vi.waitFor(() => expect(sockets).toHaveLength(1));
    const second = connection.connect();
    expect(await first).toBe('连接已取消');
    await vi.waitFor(() => expect(sockets).toHaveLength(2));
    open(1);
    await second;
    expect(connection.isConnected()).toBe(true);
  });

  it('survives messages that cannot be read, and keeps passwords out of the log', async () => {
    const onMessage = vi.fn();
    const onClose = vi.fn();
    const connection = openConnection({ onMessage, onClose });
    expect(() => connection.send('site.list')).toThrow('WebSocket 未连接');
    const connecting = connection.connect();
    await vi.waitFor(() => expect(sockets).toHaveLength(1));
    open(0);
    await connecting;
    for (const data of ['{', '{"type":"md.tick"}']) sockets[0]!.onmessage?.({ data });
    expect(onMessage.mock.calls).toEqual([[{ type: 'md.tick' }]]);
    expect(connection.send('user.login', { password: 'pass-1' })).toMatch(/^sim-\d+-1$/);
    expect(sockets[0]!.sent[0]).toContain('"password":"pass-1"');
    expect(log).not.toContain('pass-1');
    end(0);
    expect([onClose.mock.calls.length, connection.getStatus()]).toEqual([1, 'disconnected']);
  });

  it('notes for later what was sent of orders and money, and not what was asked', async () => {
    const info = vi.fn();
    const connection = openConnection({ logger: { ...console, debug: () => {}, info } });
    const connecting = connection.connect();
    await vi.waitFor(() => expect(sockets).toHaveLength(1));
    open(0);
    await connecting;
    connection.send('order.new', { instrument_id: 'rb2610', price: 3460 });
    connection.send('conditional_order.set_enabled');
    connection.send('bank_transfer.withdraw', { fund_password: 'pass-1', amount: 5 });
    for (const type of [
      'order.inforate.check',
      'conditional_order.query',
      'bank_transfer.bank_balance.query',
      'md.subscribe',
    ] as const) {
      connection.send(type);
    }
    expect(info.mock.calls).toEqual([
      ['WebSocket send: order.new', { instrument_id: 'rb2610', price: 3460 }],
      ['WebSocket send: conditional_order.set_enabled', {}],
      ['WebSocket send: bank_transfer.withdraw', { fund_password: '***', amount: 5 }],
    ]);
  });
});
