import { cn } from '@/ui/cn';

/** On one line where the form below needs the room. */
export function LoginBrandHeader({ compact }: { compact: boolean }) {
  return (
    <header className={cn('flex items-center justify-center gap-2', !compact && 'flex-col')}>
      <img src="./quorvane_logo.svg" alt="" className={compact ? 'size-7' : 'size-11'} draggable={false} />
      <h1 className={cn('font-semibold tracking-wide', compact ? 'text-lg' : 'text-xl')}>Quorvane</h1>
    </header>
  );
}
