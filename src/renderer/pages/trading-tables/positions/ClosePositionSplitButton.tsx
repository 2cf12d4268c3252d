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
  /** What the user has typed for a number of lots, and has not taken back by another choice. */
  const [typed, setTyped] = useState<string>();
  const isRefused = typed !== undefined && parseCustomCloseVolume(typed) === undefined;
  const changeOpen = (open: boolean) => {
    // A text that is no number of lots stays, and holds the button back, until the user has seen to it.
    if (!isRefused) setTyped(undefined);
    setOpen(open);
    onOpenChange?.(open);
  };
  const remember = (next: CloseVolumeSpec) => {
    setTyped(undefined);
    onSpecChange(next);
    changeOpen(false);
  };
  /** Counts as it is typed: nobody closes all because the Enter key is missing. */
  const type = (text: string) => {
    setTyped(text);
    const volume = parseCustomCloseVolume(text);
    if (volume !== undefined) onSpecChange({ kind: 'custom', volume });
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: only keeps clicks from the row
    <span
      className="inline-flex"
      title={title ?? (isRefused ? '平仓手数无效' : undefined)}
      onClick={keepFromRow}
      onPointerDown={keepFromRow}
    >
      <Button
        size="mini"
        variant="secondary"
        className="rounded-r-none"
        aria-label={ariaLabel}
        disabled={disabled || isRefused}
        onClick={(event) => {
          event.currentTarget.blur();
          onClose(spec);
        }}
      >
        平仓{isRefused ? ' ?' : describeSpec(spec)}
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
          <CustomVolume
            text={typed ?? (spec.kind === 'custom' ? String(spec.volume) : '')}
            isChosen={spec.kind === 'custom'}
            isRefused={isRefused}
            onType={type}
            onDone={() => changeOpen(false)}
          />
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

interface CustomVolumeProps {
  text: string;
  isChosen: boolean;
  isRefused: boolean;
  onType: (text: string) => void;
  onDone: () => void;
}

function CustomVolume({ text, isChosen, isRefused, onType, onDone }: CustomVolumeProps) {
  const press = (event: KeyboardEvent) => {
    // Escape goes on to the menu.
    if (event.key !== 'Escape') event.stopPropagation();
    if (event.key !== 'Enter' || isComposing(event)) return;
    event.preventDefault();
    if (!isRefused) onDone();
  };
  return (
    <Input
      inputMode="numeric"
      placeholder="自定义"
      title="输入手数后按 Enter 记住，再点平仓提交"
      aria-label="自定义平仓手数"
      aria-invalid={isRefused || undefined}
      className={cn('h-5.5 px-1 text-center text-2xs', isChosen && CHOSEN)}
      value={text}
      onChange={(event) => onType(event.target.value)}
      onKeyDown={press}
    />
  );
}
