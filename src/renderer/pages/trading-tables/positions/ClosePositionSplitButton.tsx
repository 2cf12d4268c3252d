import { ChevronDownIcon } from 'lucide-react';
import { type KeyboardEvent, type SyntheticEvent, useState } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { isComposing } from '@/ui/composition';
import { Input } from '@/ui/Input';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import {
  CLOSE_VOLUME_PERCENTS,
  type CloseVolumeSpec,
  isSameCloseVolumeSpec,
  parseCustomCloseVolume,
} from './model/close-volume';

interface Props {
  disabled?: boolean;
  title?: string;
  ariaLabel: string;
  /** How much the button closes; its menu only changes that. */
  spec: CloseVolumeSpec;
  onSpecChange: (spec: CloseVolumeSpec) => void;
  onOpenChange?: (isOpen: boolean) => void;
  onClose: (spec: CloseVolumeSpec) => void;
}

/** The row below must not take what happens here for its own. */
const keepFromRow = (event: SyntheticEvent) => event.stopPropagation();
const CHOSEN = 'border-primary bg-primary-soft text-primary-ink';

export function ClosePositionSplitButton(props: Props) {
  const { disabled, title, ariaLabel, spec, onSpecChange, onOpenChange, onClose } = props;
  const [isOpen, setOpen] = useState(false);
  const changeOpen = (open: boolean) => {
    setOpen(open);
    onOpenChange?.(open);
  };
  const remember = (next: CloseVolumeSpec) => {
    onSpecChange(next);
    changeOpen(false);
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: only keeps clicks from the row
    <span className="inline-flex" title={title} onClick={keepFromRow} onPointerDown={keepFromRow}>
      <Button
        size="mini"
        variant="secondary"
        className="rounded-r-none"
        aria-label={ariaLabel}
        disabled={disabled}
        onClick={(event) => {
          event.currentTarget.blur();
          onClose(spec);
        }}
      >
        平仓{describeSpec(spec)}
      </Button>
      <Popover open={isOpen} onOpenChange={changeOpen}>
        <PopoverTrigger asChild>
          <Button
            size="mini"
            variant="secondary"
            className="rounded-l-none border-l-border px-0.5"
            aria-label={`${ariaLabel}手数`}
            disabled={disabled}
          >
            <ChevronDownIcon />
          </Button>
        </PopoverTrigger>
        <PopoverContent
          align="end"
          className="grid w-44 grid-cols-3 gap-1 p-1.5"
          onClick={keepFromRow}
          onPointerDown={keepFromRow}
        >
          <CustomVolume spec={spec} onRemember={remember} />
          {CLOSE_VOLUME_PERCENTS.map((percent) => {
            const preset = { kind: 'percent', percent } as const;
            const isChosen = isSameCloseVolumeSpec(spec, preset);
            return (
              <Button
                key={percent}
                size="mini"
                variant="outline"
                aria-pressed={isChosen}
                className={cn(isChosen && CHOSEN)}
                onClick={() => remember(preset)}
              >
                {percent}%
              </Button>
            );
          })}
        </PopoverContent>
      </Popover>
    </span>
  );
}

/** What differs from closing all stands on the button: nobody closes a part unawares. */
function describeSpec(spec: CloseVolumeSpec): string {
  if (spec.kind === 'custom') return ` ${spec.volume} 手`;
  return spec.percent >= 100 ? '' : ` ${spec.percent}%`;
}

function CustomVolume({
  spec,
  onRemember,
}: {
  spec: CloseVolumeSpec;
  onRemember: (spec: CloseVolumeSpec) => void;
}) {
  const isChosen = spec.kind === 'custom';
  const [text, setText] = useState(isChosen ? String(spec.volume) : '');
  const press = (event: KeyboardEvent) => {
    // Escape goes on to the menu.
    if (event.key !== 'Escape') event.stopPropagation();
    if (event.key !== 'Enter' || isComposing(event)) return;
    event.preventDefault();
    const volume = parseCustomCloseVolume(text);
    if (volume !== undefined) onRemember({ kind: 'custom', volume });
  };
  return (
    <Input
      inputMode="numeric"
      placeholder="自定义"
      title="输入手数后按 Enter 记住，再点平仓提交"
      aria-label="自定义平仓手数"
      className={cn('h-5.5 px-1 text-center text-2xs', isChosen && CHOSEN)}
      value={text}
      onChange={(event) => setText(event.target.value)}
      onKeyDown={press}
    />
  );
}
