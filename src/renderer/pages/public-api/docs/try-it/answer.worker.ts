import { prettyJsonText } from '../../code/pretty-json';

self.onmessage = ({ data }: MessageEvent<ArrayBuffer>) =>
  self.postMessage(prettyJsonText(new TextDecoder().decode(data)));
