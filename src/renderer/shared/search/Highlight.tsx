/** Marks the first place where a text holds the term, which comes trimmed and in lower case. */
export function Highlight({ text, term }: { text: string; term: string }) {
  const start = term === '' ? -1 : text.toLowerCase().indexOf(term);
  if (start < 0) return text;
  const end = start + term.length;
  return (
    <>
      {text.slice(0, start)}
      <mark className="rounded-xs bg-primary-soft text-primary-ink">{text.slice(start, end)}</mark>
      {text.slice(end)}
    </>
  );
}
