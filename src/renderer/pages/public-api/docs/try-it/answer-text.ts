import { prettyJsonText } from '../../code/pretty-json';

/** What takes longer than a frame to read and write anew is left to a worker. */
const MOST_BYTES_AT_ONCE = 64 * 1024;

type Made = { beginning: string } | { piece: string } | { isComplete: true };

/** Lets keys be heard before it goes on. */
const nextTask = () => new Promise((resolve) => setTimeout(resolve));

/** `start` has come already. */
function readInWorker(
  start: Uint8Array<ArrayBuffer>[],
  rest: ReadableStreamDefaultReader<Uint8Array<ArrayBuffer>>,
  signal: AbortSignal,
  onBeginning: (text: string) => void,
): Promise<string> {
  const worker = new Worker(new URL('./answer.worker.ts', import.meta.url), { type: 'module' });
  const pieces: string[] = [];
  return new Promise<string>((resolve, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason), { once: true });
    worker.onmessage = ({ data }: MessageEvent<Made>) => {
      if ('piece' in data) pieces.push(data.piece);
      else if ('isComplete' in data) resolve(pieces.join(''));
      else if (!signal.aborted) onBeginning(data.beginning);
    };
    worker.onerror = () => reject(new Error('响应内容无法处理'));
    const handOn = async () => {
      for (const bytes of start) worker.postMessage(bytes, [bytes.buffer]);
      for (;;) {
        const { value: bytes } = await rest.read();
        if (!bytes) break;
        worker.postMessage(bytes, [bytes.buffer]);
        await nextTask();
      }
      worker.postMessage(null);
    };
    handOn().catch(reject);
  }).finally(() => worker.terminate());
}

/** An answer as it is shown: JSON line by line, everything else unchanged. Of a long one the beginning comes first. */
export async function readAnswerText(
  { body }: Response,
  signal: AbortSignal,
  onBeginning: (text: string) => void,
): Promise<string> {
  if (!body) return '';
  const reader = body.getReader();
  const start: Uint8Array<ArrayBuffer>[] = [];
  for (let size = 0; size <= MOST_BYTES_AT_ONCE; ) {
    const { value: bytes } = await reader.read();
    if (!bytes) return prettyJsonText(await new Blob(start).text());
    start.push(bytes);
    size += bytes.byteLength;
  }
  return readInWorker(start, reader, signal, onBeginning);
}

/** The size of a text. */
export function formatByteSize(size: number): string {
  const KB = 1024;
  if (size < KB) return `${size} B`;
  if (size < KB * KB) return `${(size / KB).toFixed(size < 10 * KB ? 1 : 0)} KB`;
  return `${(size / KB / KB).toFixed(1)} MB`;
}

const PART_CHARS = 8 * 1024;

/**
 * The first parts of a long text, some 8,000 signs each. They end with lines, so that no word of the code is cut,
 * and stay the same when more of them are asked for.
 */
export function partsOf(text: string, count: number): string[] {
  const parts: string[] = [];
  let start = 0;
  while (parts.length < count && start < text.length) {
    const limit = start + PART_CHARS;
    const lineEnd = limit < text.length ? text.lastIndexOf('\n', limit - 1) + 1 : text.length;
    const end = lineEnd > start ? lineEnd : limit;
    parts.push(text.slice(start, end));
    start = end;
  }
  return parts;
}
