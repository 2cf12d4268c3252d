import { ChevronLeftIcon, ChevronRightIcon, ChevronsLeftIcon, ChevronsRightIcon } from 'lucide-react';
import { Button } from '@/ui/Button';

export type DataTablePage = {
  /** The first page is 1. */
  currentPage: number;
  pageSize: number;
  totalCount: number;
  onPageChange: (page: number) => void;
};

type DataTablePaginationProps = { pagination: DataTablePage; totalPages: number };

export function DataTablePagination({ pagination, totalPages }: DataTablePaginationProps) {
  const { currentPage, pageSize, totalCount, onPageChange } = pagination;
  const first = (currentPage - 1) * pageSize + 1;
  const last = Math.min(currentPage * pageSize, totalCount);
  const isFirst = currentPage <= 1;
  const isLast = currentPage >= totalPages;
  const button = (label: string, Icon: typeof ChevronLeftIcon, page: number, disabled: boolean) => (
    <Button
      variant="ghost"
      size="icon-mini"
      aria-label={label}
      title={label}
      disabled={disabled}
      onClick={() => onPageChange(page)}
    >
      <Icon />
    </Button>
  );
  return (
    <nav
      aria-label="分页"
      className="flex h-9 shrink-0 items-center justify-between gap-2 border-t px-2 whitespace-nowrap text-muted-foreground"
    >
      <span className="truncate">
        显示 {first}-{last} 条，共 {totalCount} 条
      </span>
      <span className="flex items-center gap-1">
        {button('首页', ChevronsLeftIcon, 1, isFirst)}
        {button('上一页', ChevronLeftIcon, currentPage - 1, isFirst)}
        <span aria-current="page" className="px-1.5">
          <span className="text-foreground">{currentPage}</span> / {totalPages}
        </span>
        {button('下一页', ChevronRightIcon, currentPage + 1, isLast)}
        {button('末页', ChevronsRightIcon, totalPages, isLast)}
      </span>
    </nav>
  );
}
