import { prettyJsonText } from '../../code/pretty-json';

const PIECE_CHARS = 512 * 1024;

async function prepare(answer: Blob): Promise<void> {
  const text = prettyJsonText(await answer.text(), (beginning) => self.postMessage({ beginning }));
  // The window takes over as much at once as leaves it time for a key.
  for (let at = 0; at < text.length; at += PIECE_CHARS)
    self.postMessage({ piece: text.slice(at, at + PIECE_CHARS) });
  self.postMessage({ isComplete: true });
}

const parts: Uint8Array<ArrayBuffer>[] = [];

/** The answer comes in parts; after the last one comes nothing. */
self.onmessage = ({ data }: MessageEvent<Uint8Array<ArrayBuffer> | null>) => {
  if (data) parts.push(data);
  else void prepare(new Blob(parts));
};
