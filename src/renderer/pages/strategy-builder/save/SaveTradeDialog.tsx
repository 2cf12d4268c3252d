/*
 * Draws the save form from the model and hands every edit back to it, keeping no form state of its
 * own. Rows address their leg by index, which must match the order of the model's drafts. The
 * button and the Enter key both end in the form's submit event, so they share one way to
 * model.onSubmit. While a save is pending the fieldset disables the name, the row fields and the
 * step buttons together.
 */
import { MinusIcon, PlusIcon, TriangleAlertIcon } from 'lucide-react';
import { type FormEvent, useId } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Dialog, DialogContent, DialogDescription, DialogTitle } from '@/ui/Dialog';
import { Input } from '@/ui/Input';
import { Label } from '@/ui/Label';
import { TextField } from '../legs/TextField';
import { type SaveTradeLegView, TRADE_FORM_CONFIG } from './save-form';
import type { SaveTradeModel } from './use-save-trade-dialog';

/** Names the strategy and confirms its legs before it is saved. The page behind it stays usable. */
export function SaveTradeDialog({ model }: { model: SaveTradeModel }) {
  // A problem disables the submit button and is shown beside it. The paragraph with the status
  // role stays mounted when there is none, so that a screen reader can announce the text when it
  // appears.
  const { pending, problem, legs } = model;
  // Ties the label to the name field with an id that stays unique if another form is on the page.
  const nameId = useId();
  const submit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    model.onSubmit();
  };
  // Open for as long as it is mounted: the parent removes it when the model is gone. A request to
  // close therefore goes to model.onClose, which ignores it while a save is pending.
  return (
    <Dialog open modal={false} onOpenChange={(isOpen) => !isOpen && model.onClose()}>
      <DialogContent className="max-w-3xl">
        <DialogTitle>保存交易</DialogTitle>
        <DialogDescription className="sr-only">保存当前策略交易配置</DialogDescription>
        <form onSubmit={submit} className="grid gap-3">
          <fieldset disabled={pending} className="grid gap-3">
            <div className="grid gap-1">
              <Label htmlFor={nameId}>
                交易名称 <span className="text-destructive">*</span>
              </Label>
              <Input
                id={nameId}
                required
                placeholder="请输入交易名称"
                maxLength={TRADE_FORM_CONFIG.MAX_NAME_LENGTH}
                value={model.name}
                onChange={({ currentTarget }) => model.onNameChange(currentTarget.value)}
              />
            </div>
            {legs.length > 0 && (
              <table className="w-full text-left [&_td]:py-1 [&_td]:pr-3 [&_th]:pr-3 [&_th]:font-normal">
                <thead className="text-2xs text-muted-foreground">
                  <tr>
                    <th>名称</th>
                    <th className="text-center">数量</th>
                    <th>开仓价格</th>
                    <th>合约价值</th>
                  </tr>
                </thead>
                <tbody>
                  {legs.map((leg, index) => (
                    <TableLegRow key={leg.key} leg={leg} index={index} model={model} />
                  ))}
                </tbody>
              </table>
            )}
          </fieldset>
          <div className="flex items-center gap-3 border-t pt-3">
            <p role="status" className="flex min-w-0 flex-1 items-center gap-1.5 text-destructive">
              {problem && (
                <>
                  <TriangleAlertIcon aria-hidden="true" className="size-4 shrink-0" />
                  {problem}
                </>
              )}
            </p>
            <Button type="submit" size="sm" disabled={pending || problem !== undefined}>
              {pending ? '保存中…' : model.submitLabel}
            </Button>
          </div>
        </form>
      </DialogContent>
    </Dialog>
  );
}

interface RowProps {
  leg: SaveTradeLegView;
  index: number;
  model: SaveTradeModel;
}

/**
 * The step buttons change lots by one and don't skip zero: from 1, minus gives 0, which blocks
 * saving, and a second press gives -1. The contract value turns red when the price is invalid,
 * since it is worked out from that price.
 */
const TableLegRow = ({ leg, index, model }: RowProps) => (
  <tr className="border-t border-line">
    <td className="font-semibold">{leg.symbol}</td>
    <td>
      <div className="mx-auto flex w-32 gap-1">
        <Button
          variant="outline"
          size="icon-xs"
          aria-label="减少数量"
          onClick={() => model.onQuantityStep(index, -1)}
        >
          <MinusIcon />
        </Button>
        <TextField
          aria-label="数量"
          inputMode="numeric"
          maxLength={model.quantityMaxLength}
          value={leg.quantityText}
          onType={(text) => model.onQuantityChange(index, text)}
        />
        <Button
          variant="outline"
          size="icon-xs"
          aria-label="增加数量"
          onClick={() => model.onQuantityStep(index, 1)}
        >
          <PlusIcon />
        </Button>
      </div>
    </td>
    <td className="w-28">
      <TextField
        aria-label="开仓价格"
        inputMode="decimal"
        value={leg.priceText}
        onType={(text) => model.onPriceChange(index, text)}
      />
    </td>
    <td className={cn('tabular-nums', leg.priceInvalid && 'text-destructive')}>{leg.contractValueText}</td>
  </tr>
);
