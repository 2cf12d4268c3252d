import { Badge } from '@/components/Badge';
import type { OpenApiUsageLogItem } from '@/http/public-api/public-api-contract';
import { cn } from '@/ui/cn';
import { Spinner } from '@/ui/Spinner';
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/ui/Table';

const HEADS = ['时间', '接口', '状态', '延迟', '错误码', '请求 ID'];

interface Props {
  /** While others are loading, these only keep their place. */
  items: readonly OpenApiUsageLogItem[];
  isLoading: boolean;
  emptyText: string;
}

export function RequestLogsTable({ items, isLoading, emptyText }: Props) {
  return (
    <div className="relative overflow-x-auto">
      {isLoading && items.length > 0 && <Spinner className="absolute inset-0 m-auto" />}
      <Table>
        <TableHeader className="bg-muted">
          <TableRow>
            {HEADS.map((head) => (
              <TableHead key={head}>{head}</TableHead>
            ))}
          </TableRow>
        </TableHeader>
        <TableBody className={cn(isLoading && items.length > 0 && 'invisible')}>
          {!items.length ? (
            <TableRow>
              <TableCell colSpan={HEADS.length} className="h-24 text-center text-muted-foreground">
                {isLoading ? <Spinner /> : emptyText}
              </TableCell>
            </TableRow>
          ) : (
            items.map((item, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: callers choose the ids, and may always send the same one
              <TableRow key={index}>
                <TableCell className="whitespace-nowrap tabular-nums">{item.time ?? '-'}</TableCell>
                <TableCell
                  className="max-w-70 truncate font-mono text-xs"
                  title={item.request_path || undefined}
                >
                  {item.request_path || '-'}
                </TableCell>
                <TableCell>
                  <Badge
                    variant={(item.status_code ?? 0) < 400 ? 'outline' : 'destructive'}
                    className="font-mono"
                  >
                    {item.status_code ?? '-'}
                  </Badge>
                </TableCell>
                <TableCell className="whitespace-nowrap tabular-nums">
                  {item.latency_ms === null ? '-' : `${item.latency_ms} ms`}
                </TableCell>
                <TableCell className="font-mono text-xs">{item.error_code ?? '-'}</TableCell>
                <TableCell className="font-mono text-xs whitespace-nowrap">
                  {item.request_id ?? '-'}
                </TableCell>
              </TableRow>
            ))
          )}
        </TableBody>
      </Table>
    </div>
  );
}
