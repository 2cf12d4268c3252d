/*
 * A small form that turns typed text into a chart period. The text is looked up on each render,
 * and the outcome drives the hint, the invalid mark and whether Enter does something.
 */
import { useState } from 'react';
import { CHART_FREQ_LABELS, type ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { Input } from '@/ui/Input';
import { findFreq } from '../chart/resolutions';

interface Props {
  /**
   * Only the starting text, such as a key already pressed; a later change of this prop doesn't
   * alter what is in the field.
   */
  initialText: string;
  onPick: (freq: ChartFreq) => void;
  onClose: () => void;
}

/** Takes a period as digits are typed: 15 for fifteen minutes, 1D for days. */
export function PeriodDialog({ initialText, onPick, onClose }: Props) {
  const [text, setText] = useState(initialText);
  // Upper case lets 1d be found as 1D. Without a match the field is marked invalid and the hint
  // lists the periods.
  const freq = findFreq(text.toUpperCase());
  return (
    <Dialog open onOpenChange={(open) => !open && onClose()}>
      <DialogContent className="max-w-64" aria-describedby={undefined}>
        <form
          className="grid gap-3"
          onSubmit={(event) => {
            event.preventDefault();
            // Unknown text leaves the dialog open for correction. After a pick just onPick is
            // called, so closing is up to the parent.
            if (freq) onPick(freq);
          }}
        >
          <DialogHeader>
            <DialogTitle>更改周期</DialogTitle>
          </DialogHeader>
          <Input
            autoFocus
            aria-label="周期"
            aria-invalid={!freq}
            value={text}
            onChange={(event) => setText(event.target.value)}
          />
          <p className="text-xs text-muted-foreground">
            {freq ? CHART_FREQ_LABELS[freq] : '可用周期：1、5、15、30、60、1D'}
          </p>
        </form>
      </DialogContent>
    </Dialog>
  );
}
