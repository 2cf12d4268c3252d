import { prettyJsonText } from '../../code/pretty-json';

const PIECE_CHARS = 512 * 1024;

self.onmessage = ({ data }: MessageEvent<ArrayBuffer>) => {
  const text = prettyJsonText(new TextDecoder().decode(data), (beginning) => self.postMessage({ beginning }));
  // The window takes over as much at once as leaves it time for a key.
  for (let at = 0; at < text.length; at += PIECE_CHARS)
    self.postMessage({ piece: text.slice(at, at + PIECE_CHARS) });
  self.postMessage({ isComplete: true });
};
