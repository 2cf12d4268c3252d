import { type ComponentProps, useState } from 'react';
import { Input } from '@/ui/Input';

interface Props extends Pick<ComponentProps<typeof Input>, 'maxLength' | 'placeholder' | 'inputMode'> {
  'aria-label': string;
  /** What it shows while nobody types. */
  value: string;
  /** Hears every text as it is typed. */
  onType?: (text: string) => void;
  /** Hears what was typed when the user leaves the field. */
  onCommit?: (text: string) => void;
}

/** A field that takes what is typed, and falls back to its value when it is left. */
export function TextField({ value, onType, onCommit, ...props }: Props) {
  const [draft, setDraft] = useState<string>();
  return (
    <Input
      {...props}
      size="xs"
      className="text-center tabular-nums"
      value={draft ?? value}
      onFocus={(event) => event.currentTarget.select()}
      onChange={({ currentTarget }) => {
        setDraft(currentTarget.value);
        onType?.(currentTarget.value);
      }}
      onBlur={() => {
        if (draft !== undefined) onCommit?.(draft);
        setDraft(undefined);
      }}
      onKeyDown={(event) => {
        if (event.key === 'Enter' && !event.nativeEvent.isComposing) event.currentTarget.blur();
      }}
    />
  );
}
