import { PassThrough } from 'node:stream';
import { describe, expect, it } from 'vitest';
import { connectDevTools, createMessageReader, type DevToolsEvent } from './devtools';
import { decodePayload, encodePayload } from './payload';

describe('the browser’s pipe', () => {
  it('finds whole messages however the stream is cut', () => {
    const sent = ['{"a":"螺纹钢"}', '{}', `{"long":"${'行情'.repeat(5000)}"}`];
    const stream = Buffer.from(sent.map((text) => `${text}\0`).join(''));
    for (const size of [1, 2, 7, 4096, stream.length]) {
      const read: string[] = [];
      const reader = createMessageReader((text) => read.push(text));
      for (let at = 0; at < stream.length; at += size) reader(stream.subarray(at, at + size));
      expect(read).toEqual(sent);
    }
  });

  it('gives each answer to its question, and fails all of them when the browser goes', async () => {
    const toBrowser = new PassThrough();
    const fromBrowser = new PassThrough();
    const events: DevToolsEvent[] = [];
    const devtools = connectDevTools(toBrowser, fromBrowser, (event) => events.push(event));
    const [first, second, third] = ['A', 'B', 'C'].map((method) => devtools.send(method));
    fromBrowser.write(
      '{"id":2,"error":{"message":"no"}}\0{"method":"Page.loadEventFired"}\0{"id":1,"result":7}\0',
    );
    await expect(second).rejects.toThrow('B: no');
    await expect(first).resolves.toBe(7);
    expect(events).toEqual([{ method: 'Page.loadEventFired' }]);
    fromBrowser.destroy();
    await expect(third).rejects.toThrow('C: the browser has gone');
    await expect(devtools.send('D')).rejects.toThrow('the browser has gone');
  });
});

describe('payloads', () => {
  const rebuilt = (f: (value: never) => unknown) => new Function(`return ${f.toString()}`)() as typeof f;

  it('arrive as they were sent, also through the functions’ own source', () => {
    const value = [
      {
        price: 3512.5,
        name: '沪深300',
        missing: null,
        nested: [[Number.NaN], { low: Number.NEGATIVE_INFINITY }],
      },
      undefined,
      new Uint8Array([0, 200, 255]),
      '"$shell"',
    ];
    const encode = rebuilt(encodePayload) as typeof encodePayload;
    const decode = rebuilt(decodePayload) as typeof decodePayload;
    expect(decode(encode(value))).toEqual(value);
    expect(decodePayload(encodePayload(Buffer.from([1, 2])))).toEqual(new Uint8Array([1, 2]));
  });
});
