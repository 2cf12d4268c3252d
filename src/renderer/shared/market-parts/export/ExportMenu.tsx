import { DownloadIcon } from 'lucide-react';
import { Button, type ButtonProps } from '@/ui/Button';
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/ui/DropdownMenu';
import type { ExportFormat } from './use-table-export';

const FORMATS: readonly (readonly [ExportFormat, string])[] = [
  ['xlsx', 'Excel'],
  ['csv', 'CSV'],
  ['json', 'JSON'],
];

interface Props {
  onExport: (format: ExportFormat) => void;
  isExporting: boolean;
  /** There is nothing to export. */
  disabled?: boolean;
  triggerVariant?: ButtonProps['variant'];
}

export const ExportMenu = ({
  onExport,
  isExporting,
  disabled = false,
  triggerVariant = 'outline',
}: Props) => (
  <DropdownMenu>
    <DropdownMenuTrigger asChild>
      <Button
        variant={triggerVariant}
        size="xs"
        disabled={disabled || isExporting}
        className={triggerVariant === 'ghost' ? 'rounded-full' : undefined}
      >
        <DownloadIcon />
        {isExporting ? '导出中' : '导出'}
      </Button>
    </DropdownMenuTrigger>
    <DropdownMenuContent align="end">
      {FORMATS.map(([format, label]) => (
        <DropdownMenuItem key={format} onSelect={() => onExport(format)}>
          {label}
        </DropdownMenuItem>
      ))}
    </DropdownMenuContent>
  </DropdownMenu>
);
