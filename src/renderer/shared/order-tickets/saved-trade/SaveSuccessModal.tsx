import { CircleCheckIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { TarvikLink } from '@/components/decorative/TarvikLink';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { type SavedTradeRecord, type ShareableTrade, toShareableTrade } from './shareable-trade';
import { TradeShareButton } from './TradeShareButton';

interface Props {
  open: boolean;
  onOpenChange: (isOpen: boolean) => void;
  tradeRecord: SavedTradeRecord | null | undefined;
  /** The dialog stays open. */
  onCopyTradeLink?: (code: string) => void;
  onViewSavedTrades?: () => void;
  onShareTrade?: (trade: ShareableTrade) => void;
}

/** Names the trade that has just been saved, and leads on from it. */
export function SaveSuccessModal(props: Props) {
  const { open, onOpenChange, tradeRecord, onCopyTradeLink, onViewSavedTrades, onShareTrade } = props;
  if (!tradeRecord) return null;
  const { code, name, created } = tradeRecord;
  const close = () => onOpenChange(false);
  const viewTrades =
    onViewSavedTrades &&
    (() => {
      close();
      onViewSavedTrades();
    });
  const share =
    onShareTrade &&
    ((trade: ShareableTrade) => {
      close();
      onShareTrade(trade);
    });
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle className="flex items-center gap-2">
            <CircleCheckIcon className="size-5 text-primary-ink" />
            保存成功
          </DialogTitle>
        </DialogHeader>
        <div className="grid gap-1 text-sm">
          <p>模拟交易已成功保存</p>
          {!onShareTrade && <p className="text-muted-foreground">实盘交易功能即将上线，敬请期待</p>}
        </div>
        <dl className="grid grid-cols-[auto_1fr] gap-x-2 gap-y-1 text-xs">
          <Fact label="交易名称：">{name}</Fact>
          <Fact label="保存时间：">{created}</Fact>
          <Fact label="交易编号：">
            {viewTrades ? (
              <Button variant="link" size="mini" className="px-0" onClick={viewTrades}>
                {code}
              </Button>
            ) : (
              <TarvikLink className="text-primary-ink" href={`/strategy/builder/${code}`}>
                {code}
              </TarvikLink>
            )}
          </Fact>
        </dl>
        <DialogFooter>
          <TradeShareButton trade={toShareableTrade(tradeRecord)} onShareTrade={share} />
          {viewTrades ? (
            <Button size="sm" variant="secondary" onClick={viewTrades}>
              查看保存交易
            </Button>
          ) : (
            <Button size="sm" variant="secondary" asChild>
              <TarvikLink href="/trade">查看保存交易</TarvikLink>
            </Button>
          )}
          {onCopyTradeLink && (
            <Button size="sm" variant="secondary" onClick={() => onCopyTradeLink(code)}>
              复制交易链接
            </Button>
          )}
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}

const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <>
    <dt className="text-muted-foreground">{label}</dt>
    <dd>{children}</dd>
  </>
);
