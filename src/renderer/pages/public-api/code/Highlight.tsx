import { useMemo } from 'react';
import { cn } from '@/ui/cn';
import { prettyJsonText } from './pretty-json';
import { type CodePiece, highlightCurl, highlightJson, markupOf } from './tokens';

/** A longer text is one piece of markup instead of an element for each token. */
const MOST_ELEMENT_CHARS = 4 * 1024;

interface Props {
  text: string;
  className?: string;
}

function Colored({ text, className, cut }: Props & { cut: (source: string) => CodePiece[] }) {
  const pieces = useMemo(() => cut(text), [cut, text]);
  const markup = useMemo(
    () => (text.length > MOST_ELEMENT_CHARS ? { __html: markupOf(pieces) } : undefined),
    [pieces, text],
  );
  const look = cn('font-mono whitespace-pre', className);
  // biome-ignore lint/security/noDangerouslySetInnerHtml: every piece of the text is escaped
  if (markup) return <span className={look} dangerouslySetInnerHTML={markup} />;
  return (
    <span className={look}>
      {pieces.map((piece, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a piece is known by its place alone
        <span key={index} className={piece.look}>
          {piece.text}
        </span>
      ))}
    </span>
  );
}

export const CurlHighlight = (props: Props) => <Colored {...props} cut={highlightCurl} />;

/** Colours JSON as it stands, also a part of it. */
export const JsonPart = (props: Props) => <Colored {...props} cut={highlightJson} />;

export function JsonHighlight({ text, className }: Props) {
  const pretty = useMemo(() => prettyJsonText(text), [text]);
  return <JsonPart text={pretty} className={className} />;
}
