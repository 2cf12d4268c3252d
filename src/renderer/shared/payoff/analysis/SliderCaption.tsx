import { memo, type ReactNode } from 'react';
import { ActionTip } from '@/components/values/ActionTip';

type SliderCaptionProps = {
  name: string;
  /** Lines of the help text, with *stressed* words; a line that ends with a colon is a heading. */
  help?: readonly string[];
  isMobile?: boolean;
  children: ReactNode;
};

/** What a slider changes and where it stands. */
export function SliderCaption({ name, help, isMobile = false, children }: SliderCaptionProps) {
  return (
    <div className="flex h-5.5 items-center gap-1.5 whitespace-nowrap">
      <Name name={name} help={help} isMobile={isMobile} />
      {children}
    </div>
  );
}

/** It stays while the slider moves. */
const Name = memo(function Name({ name, help, isMobile }: Omit<SliderCaptionProps, 'children'>) {
  return (
    <ActionTip
      trigger={<span className="text-muted-foreground">{name}</span>}
      content={help && <HelpText lines={help} />}
      triggerMode="icon"
      isMobile={isMobile}
    />
  );
});

function HelpText({ lines }: { lines: readonly string[] }) {
  return lines.map((line, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the lines stand still
    <p key={index} className={line.endsWith('：') ? 'font-semibold text-primary-ink' : 'min-h-4'}>
      {line.split('*').map((piece, part) =>
        part % 2 === 1 ? (
          <b key={piece} className="text-foreground">
            {piece}
          </b>
        ) : (
          piece
        ),
      )}
    </p>
  ));
}
