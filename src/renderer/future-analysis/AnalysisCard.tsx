/*
 * Frames content in a card with a title, an optional note and an optional action in the header;
 * the body takes the height that is left.
 */
import type { ReactNode } from 'react';
import { Card, CardAction, CardHeader, CardTitle } from '@/ui/Card';

interface Props {
  /**
   * Plain text, since it also names the region for screen readers.
   */
  title: string;
  note?: string;
  action?: ReactNode;
  children: ReactNode;
}

export const AnalysisCard = ({ title, note, action, children }: Props) => (
  <Card role="region" aria-label={title}>
    <CardHeader className="min-h-9">
      <CardTitle>
        {title}
        {note && <span className="ml-1 font-normal text-muted-foreground">{note}</span>}
      </CardTitle>
      {action && <CardAction className="min-w-0">{action}</CardAction>}
    </CardHeader>
    <div className="flex min-h-0 flex-1 flex-col">{children}</div>
  </Card>
);
