/*
 * Lists the bank transfers with their direction, amount, bank and result, and offers a button to
 * reload them. Rows, bank names and the loading flag come from the desk's store; a reload goes
 * through the desk and comes back through that same store. The columns are built from the bank
 * list, because a transfer record carries only the bank's id.
 */
import { useMemo } from 'react';
import { DataTable } from '@/components/data-table/DataTable';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import type { BankTransferSerial, ContractBank } from '@/ctp-trading/requests/bank-transfer';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { AmountCell } from '../shared/AmountCell';
import { TextCell } from '../shared/TextCell';
import { bankName } from './bank-options';
import { serialDirectionText, serialResultText } from './bank-texts';
import type { BankTransfer } from './use-transfer-desk';

type Column = DataTableColumn<BankTransferSerial>;

/**
 * The banks are captured by the bank cell, so a new bank list needs new columns.
 */
const createColumns = (banks: readonly ContractBank[]): readonly Column[] => [
  {
    id: 'serial',
    label: '流水号',
    size: 72,
    // A serial of zero or below counts as not assigned and shows a dash.
    cell: ({ row: { original } }) => (original.futureSerial > 0 ? original.futureSerial : '-'),
  },
  {
    id: 'time',
    label: '时间',
    size: 118,
    // Trimming removes the stray space when the date or the time is blank.
    cell: ({ row: { original } }) => `${original.tradeDate} ${original.tradeTime}`.trim(),
  },
  {
    id: 'direction',
    label: '方向',
    size: 48,
    cell: ({ row: { original } }) => serialDirectionText(original),
  },
  {
    id: 'amount',
    label: '金额',
    size: 92,
    meta: { align: 'right' },
    cell: ({ row: { original } }) => <AmountCell value={original.amount} />,
  },
  { id: 'currency', label: '币种', size: 44, cell: ({ row: { original } }) => original.currencyId },
  {
    id: 'bank',
    label: '银行',
    size: 80,
    // Falls back to the bank's id when the list has no name for it.
    cell: ({ row: { original } }) => <TextCell value={bankName(original.bankId, banks)} />,
  },
  {
    id: 'account',
    label: '账号',
    size: 100,
    cell: ({ row: { original } }) => original.bankAccount,
  },
  {
    id: 'result',
    label: '信息',
    size: 110,
    // Any error id other than 0 marks the text as an error.
    cell: ({ row: { original } }) => (
      <TextCell
        value={serialResultText(original)}
        className={cn(original.errorId !== 0 && 'text-destructive')}
      />
    ),
  },
];

/** The transfers of the day: what has really become of them. */
export function BankTransferSerialPanel({ transfer: { desk, state } }: { transfer: BankTransfer }) {
  const { banks, serials, isLoadingSerials, failures } = state;
  // Matters only for an empty table: a failed query must not look like a day without transfers.
  // While loading, another text takes its place.
  const emptyTitle = failures.serials ? '查询转账明细失败' : '没有转账明细';
  // Rebuilt only when the bank list changes; otherwise each render would hand the table a new
  // column array.
  const columns = useMemo(() => createColumns(banks), [banks]);
  // The row id joins three fields because futureSerial alone cannot tell rows apart: several may
  // have none. The button is disabled while loading, so a second click cannot start another query.
  return (
    <section className="flex min-h-0 flex-col gap-2">
      <div className="flex items-center justify-between">
        <h3 className="font-semibold">转账明细</h3>
        <Button
          variant="outline"
          size="xs"
          disabled={isLoadingSerials}
          onClick={() => void desk.refreshSerials()}
        >
          {isLoadingSerials ? '查询中...' : '刷新'}
        </Button>
      </div>
      <DataTable
        ariaLabel="转账明细"
        className="h-64"
        data={serials}
        columns={columns}
        getRowId={({ plateSerial, futureSerial, tradeTime }) => `${plateSerial}|${futureSerial}|${tradeTime}`}
        stickyHeader="container"
        emptyState={
          <EmptyDataState variant="inline" title={isLoadingSerials ? '正在查询转账明细' : emptyTitle} />
        }
      />
    </section>
  );
}
