/*
 * Supplies the building blocks that the documentation views share: code frames, tables, badges,
 * headings and paragraphs. The table is driven by column tuples, in which the title picks width
 * and wrapping from COLUMNS, the look picks the type style from LOOKS, and a function reads the
 * cell out of a row. Nothing here keeps state.
 */
import type { ReactNode } from 'react';
import { cn } from '@/ui/cn';
import { CurlHighlight, JsonHighlight } from '../../code/Highlight';

/** A framed piece of code. Those called "json" and "curl" are coloured. */
export function CodeBlock({ label, children }: { label: string; children: ReactNode }) {
  const highlight = { json: JsonHighlight, curl: CurlHighlight }[label];
  // The highlighters take text, so children that are not one string are shown as they are, even
  // under "json" or "curl".
  const Highlight = typeof children === 'string' ? highlight : undefined;
  return (
    <div className="min-w-0 overflow-hidden rounded-md border border-code-line bg-code-ground text-code-string">
      <div className="border-b border-code-line px-3 py-1 text-2xs text-code-plain">{label}</div>
      <pre className="overflow-x-auto p-3 font-mono text-xs leading-5" style={{ tabSize: 2 }}>
        {Highlight ? <Highlight text={children as string} /> : children}
      </pre>
    </div>
  );
}

const NARROW = { width: '4.5rem', cell: 'whitespace-nowrap' };
const TYPE = { width: '7.5rem', cell: 'whitespace-nowrap' };
const NAME = { width: '14rem', cell: 'whitespace-nowrap' };
const WRAPPED = { width: undefined, cell: 'wrap-anywhere' };
/**
 * Keyed by the very title shown in the header, so rewording a title also changes its column's
 * layout. A title that is not listed gets no width or wrapping of its own.
 */
const COLUMNS: Readonly<Record<string, { width: string | undefined; cell: string }>> = {
  位置: NARROW,
  类型: TYPE,
  必填: NARROW,
  参数: NAME,
  字段: NAME,
  示例: WRAPPED,
  说明: WRAPPED,
};

/**
 * Six columns get at least 56rem, four 42rem and two 28rem. In a narrower place the table keeps
 * this width and its frame scrolls sideways.
 */
const leastWidth = (columns: number) => (columns >= 6 ? '56rem' : columns >= 4 ? '42rem' : '28rem');

/** How a column's values are written. */
const LOOKS = {
  code: 'font-mono text-xs',
  /** Keeps blanks, and breaks anywhere. */
  example: 'font-mono text-xs whitespace-pre-wrap wrap-anywhere',
  meta: 'font-mono text-xs whitespace-nowrap text-muted-foreground',
  text: 'text-[0.8125rem] leading-5 wrap-anywhere',
};

interface DocTableProps<Row> {
  /**
   * The title is also the React key of the header and the cell, so it must be unique within a
   * table.
   */
  columns: readonly (readonly [title: string, look: keyof typeof LOOKS, read: (row: Row) => ReactNode])[];
  rows: readonly Row[];
}

/**
 * With a fixed table layout, the widths come from the header cells and not from the contents.
 * Columns without a width share what the others leave, and long values must wrap or they spill
 * over.
 */
export function DocTable<Row>({ columns, rows }: DocTableProps<Row>) {
  return (
    <div className="overflow-x-auto rounded-md border">
      <table className="w-full table-fixed text-left" style={{ minWidth: leastWidth(columns.length) }}>
        <thead className="border-b bg-muted/60 text-2xs text-muted-foreground uppercase">
          <tr>
            {columns.map(([title]) => (
              <th key={title} className="px-3 py-2 font-semibold" style={{ width: COLUMNS[title]?.width }}>
                {title}
              </th>
            ))}
          </tr>
        </thead>
        <tbody className="divide-y">
          {rows.map((row, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: rows may repeat, and never move
            <tr key={index} className="align-top">
              {columns.map(([title, look, read]) => (
                <td key={title} className={cn('px-3 py-2', COLUMNS[title]?.cell, LOOKS[look])}>
                  {read(row)}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}

export const InlineCode = ({ children }: { children: ReactNode }) => (
  <code className="rounded-sm bg-muted px-1 py-0.5 font-mono text-xs wrap-anywhere">{children}</code>
);

/**
 * "WS" has a colour of its own; all other methods share one.
 */
export const MethodBadge = ({ method }: { method: string }) => (
  <span
    className={cn(
      'shrink-0 rounded-sm px-1.5 py-0.5 text-2xs font-bold text-on-fill',
      method === 'WS' ? 'bg-(--expiry-group)' : 'bg-sell',
    )}
  >
    {method}
  </span>
);

/**
 * As a flex item, a section would not get narrower than its contents. min-w-0 lifts that limit, so
 * wide code and tables scroll inside their own frames.
 */
export function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="flex min-w-0 flex-col gap-3">
      <h2 className="text-sm font-bold">{title}</h2>
      {children}
    </section>
  );
}

export const SubHeading = ({ children }: { children: ReactNode }) => (
  <h3 className="mt-1 text-2xs font-bold text-muted-foreground uppercase">{children}</h3>
);

export const Paragraph = ({ children }: { children: ReactNode }) => (
  <p className="text-[0.8125rem] leading-6 wrap-anywhere">{children}</p>
);
