import { Link2, Link2Off } from 'lucide-react';
import { useState } from 'react';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { LinkPulse } from './LinkPulse';
import type { WidgetLinkState } from './use-widget-instrument-link';

/** Whether the widget goes along when another one of the tab turns to a product, and the switch for it. */
export function LinkToggle({ instrumentLink, toggle }: WidgetLinkState) {
  const { enabled, highlightRevision } = instrumentLink;
  const reducedMotion = usePrefersReducedMotion();
  // What was chosen before the widget came on the screen is no news.
  const [firstRevision] = useState(highlightRevision);
  const hasNews = highlightRevision > 0 && highlightRevision !== firstRevision;
  return (
    <Tooltip>
      <TooltipTrigger asChild>
        <Button
          variant="ghost"
          size="icon-mini"
          aria-label={enabled ? '已加入联动，点击取消联动' : '未加入联动，点击加入联动'}
          aria-pressed={enabled}
          className={cn('relative', enabled ? 'text-primary-ink' : 'text-muted-foreground')}
          onClick={(event) => {
            event.stopPropagation();
            toggle();
          }}
        >
          {enabled && hasNews && !reducedMotion && <LinkPulse key={highlightRevision} />}
          {enabled ? <Link2 /> : <Link2Off />}
        </Button>
      </TooltipTrigger>
      <TooltipContent side="bottom">{enabled ? '已加入联动' : '未加入联动'}</TooltipContent>
    </Tooltip>
  );
}
