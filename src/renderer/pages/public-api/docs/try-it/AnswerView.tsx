/*
 * Shows the status, address, error and text of one answer. The text is cut by partsOf, and each
 * press of the button asks for one part more, so a long answer does not fill the page at once.
 * While only the beginning has come, the size and the button are held back, since the full length
 * is not yet known.
 */
import { useMemo, useState } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { JsonPart } from '../../code/Highlight';
import { formatByteSize, partsOf } from './answer-text';
import type { TriedAnswer } from './use-try-it';

/**
 * Looks only at the first sign that is not a space. The text need not be complete, so the
 * beginning of a long answer is coloured too.
 */
const looksLikeJson = (text: string) => /^\s*[{[]/.test(text);

/** The answer to one request; a long one is shown in parts. */
export function AnswerView({ answer: { url, status, body, error, isBeginning } }: { answer: TriedAnswer }) {
  const [count, setCount] = useState(1);
  // Cutting again with a higher count gives the same earlier parts, so the index serves as a
  // stable key and parts already shown keep their text.
  const parts = useMemo(() => partsOf(body, count), [body, count]);
  // The parts follow each other without gaps, so their lengths add up to the place reached in the
  // body; the button stays until that equals the body's length.
  const shown = parts.reduce((length, part) => length + part.length, 0);
  const isJson = looksLikeJson(body);
  return (
    <section className="flex flex-col gap-2" aria-label="响应">
      <div className="flex items-center gap-2 text-xs">
        <h3 className="font-semibold">响应</h3>
        {status !== undefined && (
          <span className={cn('font-mono font-bold', status < 300 ? 'text-down' : 'text-destructive')}>
            {status}
          </span>
        )}
        {body && !isBeginning && (
          <span className="ml-auto text-2xs text-muted-foreground">{formatByteSize(body.length)}</span>
        )}
      </div>
      {url && <p className="font-mono text-2xs leading-4 text-muted-foreground wrap-anywhere">{url}</p>}
      {error && (
        <p role="alert" className="rounded-md bg-destructive-soft px-3 py-2 text-xs leading-5 wrap-anywhere">
          {error}
        </p>
      )}
      {body && (
        <pre className="max-h-96 overflow-auto rounded-md border border-code-line bg-code-ground p-3 font-mono text-xs leading-5 text-code-string">
          {parts.map((part, index) =>
            // biome-ignore lint/suspicious/noArrayIndexKey: parts are only ever added at the end
            isJson ? <JsonPart key={index} text={part} /> : part,
          )}
        </pre>
      )}
      {shown < body.length && !isBeginning && (
        <Button variant="outline" size="xs" onClick={() => setCount(count + 1)}>
          显示更多（已显示 {formatByteSize(shown)} / {formatByteSize(body.length)}）
        </Button>
      )}
    </section>
  );
}
