import type { ComponentType } from 'react';
import type { CodeFormat } from './code-format';
import type { SectionId } from './sections';

export type PageIcon = ComponentType<{ size?: number; className?: string }>;

/**
 * What a page says of itself, in two files in the folder of its feature:
 *
 * - `<name>.page.ts` exports this record by default. Every window reads it at its start, and whoever leads to
 *   the page takes the path from it, so the file imports its icon and types, nothing else.
 * - `<name>.page-view.tsx`, beside it, exports the page's component by default. Its code is fetched when the
 *   page is first opened.
 *
 * Both are found by their names; nothing else has to be told of them.
 */
export interface PageRecord {
  readonly id: string;
  readonly path: string;
  readonly label: string;
  /** One line for the search. */
  readonly description: string;
  readonly icon: PageIcon;
  /** The entry of the sidebar that the page belongs to; without one it has an entry of its own. */
  readonly section?: SectionId;
  /** The place in the section, or in the sidebar. Pages without one are reached by links alone. */
  readonly order?: number;
  /** The section leads here, and not to the first page that it lists. */
  readonly opensSection?: true;
  /** What the path may go on with: /chart/light/IF2508, /volatility/analysis/IF */
  readonly code?: CodeFormat;
  /** The watchlist leads from product to product on this page. */
  readonly followsWatchlist?: true;
}
