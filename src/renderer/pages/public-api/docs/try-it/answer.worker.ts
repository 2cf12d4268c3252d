import { prettyJsonText } from '../../code/pretty-json';

self.onmessage = ({ data }: MessageEvent<ArrayBuffer>) => {
  const text = prettyJsonText(new TextDecoder().decode(data), (beginning) => self.postMessage({ beginning }));
  self.postMessage({ text });
};
