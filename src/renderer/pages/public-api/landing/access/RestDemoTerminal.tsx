/*
 * Plays a fixed curl request and its JSON answer line by line in a loop, without sending anything.
 * The hook holds how many lines are out, demoTextOf turns that number into the start of the
 * script, and the component cuts this text at fixed offsets into request, gap and answer. Users
 * who want no motion get the whole script at once.
 */
import { useEffect, useState } from 'react';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { CurlHighlight, JsonHighlight } from '../../code/Highlight';
import {
  ACCESS_REST_DEMO_CURL,
  ACCESS_REST_DEMO_SCRIPT,
  ACCESS_REST_DEMO_SEP,
  DEMO_LINES,
  delayAfter,
  demoTextOf,
} from './demo-script';

/** The lines that have been typed so far. */
function useTypedLines(): number {
  const isStill = usePrefersReducedMotion();
  // Both numbers live in one state so that a restart changes them in a single update. The round
  // matters just as zero or not: the empty screen waits 400 ms the first time and 500 ms later.
  const [{ lines, round }, setTyped] = useState({ lines: 0, round: 0 });
  useEffect(() => {
    if (isStill) return;
    // The script has 12 lines: 2 of request, 1 empty, 9 of answer. At 12 the next state is 0 lines
    // in a new round, after a wait of 160 + 5000 ms.
    const next = lines === DEMO_LINES ? { lines: 0, round: round + 1 } : { lines: lines + 1, round };
    // The wait belongs to the lines now on screen, not to those that come next.
    const timer = setTimeout(() => setTyped(next), delayAfter(lines, round === 0));
    return () => clearTimeout(timer);
  }, [isStill, lines, round]);
  return isStill ? DEMO_LINES : lines;
}

/** Types a sample request and its answer, again and again. */
export function RestDemoTerminal() {
  const text = demoTextOf(useTypedLines());
  const answerStart = ACCESS_REST_DEMO_CURL.length + ACCESS_REST_DEMO_SEP.length;
  const answer = text.slice(answerStart);
  return (
    <div className="flex h-full min-h-70 flex-col overflow-hidden rounded-lg border border-code-line bg-code-ground">
      <div className="flex items-center gap-1.5 border-b border-code-line px-3 py-2">
        {['bg-up', 'bg-warning', 'bg-down'].map((color) => (
          <span key={color} aria-hidden="true" className={`size-2.5 rounded-full ${color}`} />
        ))}
        <span className="ml-auto font-mono text-2xs text-code-plain uppercase">
          {answer ? 'response' : 'request'}
        </span>
      </div>
      <pre className="min-h-0 flex-1 overflow-auto p-4 font-mono text-xs leading-5 text-code-plain">
        <CurlHighlight
          text={text.slice(0, ACCESS_REST_DEMO_CURL.length)}
          className="whitespace-pre-wrap wrap-anywhere"
        />
        {text.length > ACCESS_REST_DEMO_CURL.length && ACCESS_REST_DEMO_SEP}
        {answer && <JsonHighlight text={answer} className="whitespace-pre-wrap wrap-anywhere" />}
        {text.length < ACCESS_REST_DEMO_SCRIPT.length && (
          <span
            aria-hidden="true"
            className="ml-0.5 inline-block h-[1.05em] w-[0.55ch] animate-blink bg-code-number align-text-bottom"
          />
        )}
      </pre>
    </div>
  );
}
