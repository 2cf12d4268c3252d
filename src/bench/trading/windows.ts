import { Readable, Writable } from 'node:stream';
import { connectDevTools } from '@/desktop-shell/chromium/devtools';
import { encodePayload } from '@/desktop-shell/chromium/payload';

type SendToWindow = (channel: string, payload: unknown) => void;

/** Windows that take everything that is sent to them, at the price that the real ones have for this process. */
export function openWindows(count: number): SendToWindow {
  const sends = Array.from({ length: count }, () => {
    let answered = 0;
    const fromBrowser = new Readable({ read: () => {} });
    const toBrowser = new Writable({
      decodeStrings: true,
      write(_message, _encoding, done) {
        answered += 1;
        fromBrowser.push(`{"id":${answered},"result":{"result":{"type":"undefined"}}}\0`);
        done();
      },
    });
    const devtools = connectDevTools(toBrowser, fromBrowser, () => {});
    return (channel: string, payload: unknown) => {
      const text = encodePayload(['event', channel, payload]).replace(/[\\']/g, '\\$&');
      void devtools.send('Runtime.evaluate', {
        expression: `receive('${text}')`,
        contextId: 1,
        silent: true,
      });
    };
  });
  return (channel, payload) => {
    for (const send of sends) send(channel, payload);
  };
}
