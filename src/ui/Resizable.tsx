import { GripVerticalIcon } from 'lucide-react';
import type { ComponentProps } from 'react';
import { Group, Panel, Separator } from 'react-resizable-panels';
import { cn } from './cn';

/** Panels in a row or a column, whose sizes the user changes by the handles between them. */
export function ResizablePanelGroup({ className, ...props }: ComponentProps<typeof Group>) {
  return <Group data-slot="resizable-panel-group" className={cn('size-full', className)} {...props} />;
}

export function ResizablePanel(props: ComponentProps<typeof Panel>) {
  return <Panel data-slot="resizable-panel" {...props} />;
}

type ResizableHandleProps = ComponentProps<typeof Separator> & {
  /** Shows that there is something to take hold of. */
  withHandle?: boolean;
};

export function ResizableHandle({ withHandle = false, className, ...props }: ResizableHandleProps) {
  return (
    <Separator
      data-slot="resizable-handle"
      className={cn(
        'group/handle flex shrink-0 items-center justify-center transition-colors',
        'aria-[orientation=vertical]:w-1 aria-[orientation=horizontal]:h-1',
        'data-[separator=hover]:bg-primary/50 data-[separator=active]:bg-primary',
        className,
      )}
      {...props}
    >
      {withHandle && (
        <span className="z-10 flex h-6 w-3 shrink-0 items-center justify-center rounded-sm border border-input bg-secondary group-aria-[orientation=horizontal]/handle:rotate-90">
          <GripVerticalIcon aria-hidden="true" className="size-2.5 text-muted-foreground" />
        </span>
      )}
    </Separator>
  );
}
