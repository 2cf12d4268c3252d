/*
 * Frames one chart of the page with a title, an optional note and an optional control at the right
 * of the header. The title also names the region, by which tests and screen readers find the card.
 */
import type { ReactNode } from 'react';
import { Card, CardAction, CardHeader, CardTitle } from '@/ui/Card';

interface Props {
  title: string;
  note?: string;
  action?: ReactNode;
  children: ReactNode;
}

export const AnalysisCard = ({ title, note, action, children }: Props) => (
  <Card role="region" aria-label={title}>
    <CardHeader className="min-h-9 flex-wrap gap-y-0.5 py-1">
      <CardTitle className="shrink-0">
        {title}
        {note && <span className="ml-1 font-normal text-muted-foreground">{note}</span>}
      </CardTitle>
      {action && <CardAction className="max-w-full">{action}</CardAction>}
    </CardHeader>
    <div className="flex min-h-0 flex-1 flex-col">{children}</div>
  </Card>
);
