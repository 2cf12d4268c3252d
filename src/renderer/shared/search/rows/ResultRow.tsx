import type { ReactNode } from 'react';
import type { SelectableListRow, SymbolListRow } from '../result-rows';
import { resolveWatchSymbolId } from '../watch-identity';
import { ProfileRow } from './ProfileRow';
import { ToolRow } from './ToolRow';
import { WatchRow } from './WatchRow';

/** Never the letters of a product alone: New York's silver and Guangzhou's silicon are both SI. */
export function rowKey(row: SymbolListRow | undefined): string {
  switch (row?.kind) {
    case 'section':
      return `section:${row.id}`;
    case 'profile':
      return row.profile.symbolId;
    case 'tool':
      return row.tool.id;
    case 'watch':
      return resolveWatchSymbolId(row.entry.productUnd, row.entry.expiration, row.entry.watchMode);
    default:
      return '';
  }
}

export const RowHeading = ({ children, isFirst = false }: { children: ReactNode; isFirst?: boolean }) => (
  <p className={`px-2.5 pb-1 text-2xs text-muted-foreground ${isFirst ? '' : 'pt-2'}`}>{children}</p>
);

export type RowProps = {
  row: SelectableListRow;
  /** Without it the row follows its product instead of choosing it. */
  onSelect?: (productUnd: string, expiration: string) => void;
  onSelectTool: (href: string) => void;
  isMobile: boolean;
  isActive: boolean;
  /** In a command menu, which marks and activates the row. */
  embedded?: boolean;
  renderContent?: boolean;
};

/** A product, a contract of the watchlist or a page. */
export function ResultRow({
  row,
  onSelect,
  onSelectTool,
  isMobile,
  embedded,
  isActive,
  renderContent,
}: RowProps) {
  if (row.kind === 'tool') {
    return <ToolRow tool={row.tool} onSelect={onSelectTool} isMobile={isMobile} isActive={isActive} />;
  }
  const commandValue = embedded ? `${row.kind}:${rowKey(row)}` : undefined;
  const common = { onSelect, isMobile, isActive, commandValue };
  if (row.kind === 'watch') return <WatchRow {...common} entry={row.entry} />;
  return (
    <ProfileRow
      {...common}
      profile={row.profile}
      selectedExpiration={row.expiration}
      renderContent={renderContent}
    />
  );
}
