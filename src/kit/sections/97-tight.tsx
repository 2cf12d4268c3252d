import { useState } from 'react';
import { Alert, AlertDescription } from '@/components/Alert';
import { DataTable } from '@/components/data-table/DataTable';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { NumberInput } from '@/components/number-input/NumberInput';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { ErrorBanner } from '@/components/query-state/ErrorBanner';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { toast } from '@/components/toast/toast';
import { ActionTip } from '@/components/values/ActionTip';
import { TooltipContents } from '@/renderer/ground/shortcuts/help-texts';
import { MultiSelect } from '@/renderer/shared/market-parts/multi-select/MultiSelect';
import { Button } from '@/ui/Button';
import { Card, CardAction, CardHeader, CardTitle } from '@/ui/Card';
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from '@/ui/Dialog';
import { Label } from '@/ui/Label';
import { ResizableHandle, ResizablePanel, ResizablePanelGroup } from '@/ui/Resizable';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { Sample } from '../Sample';

const PRODUCT = '沪深300股指期权 2605 认购 4600 跨式组合买入波动率策略';
const REASON =
  '报单被拒绝：当前时间不在该合约的连续交易时段内，且可用资金不足以支付所需保证金（可用 1,204.30，需要 140,598.00）。请稍后重试，或联系期货公司客服。';

type Line = { id: string; reason: string; price: number; volume: number };
const LINES: Line[] = [
  { id: 'IO2605-C-4600', reason: REASON, price: 1_234_567.8, volume: 12 },
  { id: 'm2605', reason: '已成交', price: 3905, volume: 10_000 },
];
const COLUMNS: DataTableColumn<Line>[] = [
  { id: 'id', header: '合约', accessorKey: 'id', size: 110, minSize: 60 },
  { id: 'reason', header: '交易所返回的状态说明', accessorKey: 'reason', size: 90, minSize: 40 },
  { id: 'price', header: '委托价格', accessorKey: 'price', size: 80, minSize: 40, meta: { align: 'right' } },
  { id: 'volume', header: '手数', accessorKey: 'volume', size: 56, minSize: 40, meta: { align: 'right' } },
];
const OPTIONS = ['沪深300股指期权', '中证1000股指期权', '合成橡胶'].map((label, index) => ({
  value: String(index),
  label: `${label}（${PRODUCT}）`,
  underlying: 'IO',
  group: { key: 'a', label: PRODUCT },
}));

function Refused() {
  return (
    <Dialog>
      <DialogTrigger asChild>
        <Button variant="outline" size="sm">
          Dialog
        </Button>
      </DialogTrigger>
      <DialogContent className="max-w-64">
        <DialogHeader>
          <DialogTitle>{PRODUCT}</DialogTitle>
          <DialogDescription>{REASON}</DialogDescription>
        </DialogHeader>
        <DialogFooter>
          <Button variant="outline" size="sm">
            返回修改委托
          </Button>
          <Button size="sm">重新提交委托</Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}

function NarrowPanel() {
  const [chosen, setChosen] = useState<readonly string[]>(['0', '1']);
  return (
    <Card className="w-60">
      <CardHeader>
        <CardTitle>{PRODUCT}</CardTitle>
        <CardAction>
          <Button variant="ghost" size="icon-mini" aria-label="关闭">
            ×
          </Button>
        </CardAction>
      </CardHeader>
      <div className="grid gap-2 p-2">
        <MultiSelect options={OPTIONS} value={chosen} onValueChange={setChosen} ariaLabel="品种" />
        <Select defaultValue="a">
          <SelectTrigger size="sm" className="w-full" aria-label="组合">
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value="a">{PRODUCT}</SelectItem>
          </SelectContent>
        </Select>
        <Label htmlFor="tight-price">{PRODUCT}</Label>
        <NumberInput id="tight-price" value={123456789.125} fractionDigits={3} className="w-24" />
        <ActionTip trigger="隐波百分位" content={TooltipContents.atmv_percentile} />
        <ErrorBanner message={REASON} />
        <LoadFailed error={{ status: 429, retryAfter: 30 }} onRetry={() => {}} />
        <EmptyDataState description={REASON} />
      </div>
    </Card>
  );
}

function Content() {
  return (
    <>
      <Sample label="A narrow panel full of long texts; a table that is too narrow" className="items-start">
        <NarrowPanel />
        <div className="grid gap-3">
          <DataTable
            ariaLabel="委托"
            className="h-28 w-64 rounded-md border"
            data={LINES}
            columns={COLUMNS}
            enableSorting
            enableColumnResizing
            stickyHeader="container"
            initialPinning={{ left: ['id'] }}
            pagination={{ currentPage: 12, pageSize: 100, totalCount: 12_345, onPageChange: () => {} }}
          />
          <Alert variant="destructive" className="w-64">
            <AlertDescription>{REASON}</AlertDescription>
          </Alert>
          <span className="flex gap-2">
            <Refused />
            <Button
              variant="outline"
              size="sm"
              onClick={() => toast.error(PRODUCT, { description: REASON, duration: 60_000 })}
            >
              Notice
            </Button>
          </span>
        </div>
      </Sample>
      <Sample label="Panels that the user resizes">
        <ResizablePanelGroup className="h-32! rounded-md border">
          <ResizablePanel defaultSize="30%" minSize={80} className="p-3">
            自选
          </ResizablePanel>
          <ResizableHandle withHandle aria-label="自选的宽度" />
          <ResizablePanel minSize={80}>
            <ResizablePanelGroup orientation="vertical">
              <ResizablePanel className="p-3">走势</ResizablePanel>
              <ResizableHandle aria-label="走势的高度" className="bg-border" />
              <ResizablePanel className="p-3">持仓</ResizablePanel>
            </ResizablePanelGroup>
          </ResizablePanel>
        </ResizablePanelGroup>
      </Sample>
    </>
  );
}

export const section = { title: 'Tight', Content };
