import { Button } from '@/ui/Button';

/** Stands in place of the day's chart while there is no day yet. */
export const PreMarketWarning = () => (
  <div role="status" className="flex size-full flex-col items-center justify-center gap-3">
    <p>距离开盘不足3分钟，请等待开盘</p>
    <Button onClick={() => location.reload()}>刷新页面</Button>
  </div>
);
