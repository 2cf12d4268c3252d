import { Settings2Icon } from 'lucide-react';
import { useState } from 'react';
import { NumberInput } from '@/components/number-input/NumberInput';
import { Button } from '@/ui/Button';
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from '@/ui/Dialog';
import { CHART_INDICATORS } from '../settings/chart-indicators';

interface Props {
  id: string;
  values: readonly number[];
  onSave: (id: string, values: number[]) => void;
  /** The look of the toolbar in a pane. */
  toolbar?: boolean;
}

type Draft = readonly (number | undefined)[];

/** With a field for each usual period, also for one that was dropped: there is no other way to bring it back. */
function draftOf(id: string, values: readonly number[]): Draft {
  const usual = CHART_INDICATORS.find((indicator) => indicator.id === id)?.params ?? [];
  return Array.from({ length: Math.max(values.length, usual.length) }, (_, place) => values[place]);
}

const isEntry = (value: number | undefined): value is number => value !== undefined;

/** An indicator's periods. Entries left empty are dropped: one average fewer. */
export function IndicatorParameters({ id, values, onSave, toolbar = false }: Props) {
  const [draft, setDraft] = useState<Draft | null>(null);
  const enter = (place: number, value: number | undefined) =>
    setDraft((current) => current?.with(place, value) ?? null);
  return (
    <Dialog open={draft !== null} onOpenChange={(open) => setDraft(open ? draftOf(id, values) : null)}>
      <DialogTrigger asChild>
        <Button
          variant="ghost"
          size={toolbar ? 'icon-mini' : 'icon-xs'}
          aria-label={`设置${id}指标`}
          title={`${id} 参数`}
        >
          <Settings2Icon className="size-3.5" />
        </Button>
      </DialogTrigger>
      <DialogContent className="max-w-72" onOpenAutoFocus={(event) => event.preventDefault()}>
        <DialogHeader>
          <DialogTitle>{id} 指标参数</DialogTitle>
          <DialogDescription className="sr-only">{id} 的计算周期</DialogDescription>
        </DialogHeader>
        {draft?.length === 0 && <p className="text-muted-foreground">此指标没有可配置参数</p>}
        {draft?.map((value, place) => {
          const label = `参数${place + 1}`;
          return (
            <div
              // biome-ignore lint/suspicious/noArrayIndexKey: an entry is its place
              key={place}
              className="flex items-center gap-3"
              onInput={({ target }) => {
                if (target instanceof HTMLInputElement && target.value === '') enter(place, undefined);
              }}
            >
              <span className="w-12 shrink-0 text-muted-foreground">{label}</span>
              <NumberInput
                value={value}
                min={1}
                step={1}
                placeholder="可选"
                aria-label={label}
                onChange={(next) => enter(place, next)}
              />
            </div>
          );
        })}
        <DialogFooter>
          <Button
            size="sm"
            onClick={() => {
              // A field left by a click has not yet been raised to its least value.
              onSave(
                id,
                (draft ?? []).filter(isEntry).map((value) => Math.max(1, value)),
              );
              setDraft(null);
            }}
          >
            确定
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}
