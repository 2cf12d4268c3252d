import { ArrowLeftIcon, CircleAlertIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button } from '@/ui/Button';
import type { Notice } from './route/take-up-route';

interface Props {
  error: Notice;
  onReturn: () => void;
  secondaryAction?: ReactNode;
}

/** In place of the whole page. */
export function StrategyBuilderErrorState({ error, onReturn, secondaryAction }: Props) {
  return (
    <section role="alert" className="flex h-full flex-col items-center justify-center gap-2 p-6 text-center">
      <CircleAlertIcon
        aria-hidden="true"
        className="size-12 rounded-full bg-destructive-soft p-2.5 text-destructive"
      />
      <h1 className="text-lg font-semibold">{error.title}</h1>
      <p className="text-muted-foreground">{error.description}</p>
      <div className="mt-2 flex gap-2">
        <Button size="sm" onClick={onReturn}>
          <ArrowLeftIcon />
          返回策略构建器
        </Button>
        {secondaryAction}
      </div>
    </section>
  );
}
