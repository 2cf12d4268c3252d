import { TableIcon } from 'lucide-react';

interface Props {
  title: string;
  description?: string;
}

/** Stands where a chain would be. */
export function OptionChainEmpty({ title, description }: Props) {
  return (
    <div className="flex h-full min-h-40 flex-col items-center justify-center gap-1.5 p-4 text-center">
      <TableIcon aria-hidden="true" className="size-8 text-muted-foreground/40" />
      <p className="font-medium">{title}</p>
      {description && <p className="text-2xs text-muted-foreground">{description}</p>}
    </div>
  );
}
