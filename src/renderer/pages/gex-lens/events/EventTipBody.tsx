/*
 * Sets out the conclusion, the meaning and, on request, the source note of an event, leaving out
 * what is empty. The note is broken into a line per comma, Western or Chinese.
 */
import { ChevronRightIcon } from 'lucide-react';
import type { SyntheticEvent } from 'react';
import type { EventCopy } from './event-copy';

/**
 * The body may sit inside an entry that itself reacts to clicks and keys. Without this, opening
 * the record would also locate the event on the chart.
 */
const stayInside = (event: SyntheticEvent) => event.stopPropagation();

interface Props {
  copy: EventCopy;
  /** Offers the service's own record as well. */
  showSource?: boolean;
}

/** What an event means, and where the price stood to its level. */
export const EventTipBody = ({ copy, showSource = false }: Props) => (
  <div className="grid gap-1 text-2xs/4 text-pretty">
    {copy.conclusion && <p className="text-foreground">{copy.conclusion}</p>}
    {copy.meaning && <p className="text-muted-foreground">{copy.meaning}</p>}
    {showSource && copy.sourceNote && (
      <details className="group text-muted-foreground" onClick={stayInside} onKeyDown={stayInside}>
        <summary className="flex w-fit cursor-pointer list-none items-center gap-0.5 hover:text-foreground">
          <ChevronRightIcon className="size-3 group-open:rotate-90" />
          接口原始记录
        </summary>
        <p className="pl-3.5 whitespace-pre-line">{copy.sourceNote.replace(/[,，]\s*/g, '\n')}</p>
      </details>
    )}
  </div>
);
