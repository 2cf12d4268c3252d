/*
 * Lays out a header above a scrolling body and offers the body a place in that header. The content
 * reaches the place through context.
 */
import { XIcon } from 'lucide-react';
import { useMemo, useState } from 'react';
import { Button } from '@/ui/Button';
import { SidebarHeaderActionsHostProvider } from '../../ground/navigation/sidebar-header-actions';
import type { SidebarSection } from './sidebar-sections';

interface Props {
  section: SidebarSection;
  onClose: () => void;
}

export const ClosePanelButton = ({ onClose }: Pick<Props, 'onClose'>) => (
  <Button variant="ghost" size="icon-mini" aria-label="关闭面板" onClick={onClose}>
    <XIcon />
  </Button>
);

/** A panel with one content, which may put controls of its own into the header. */
export function SectionPanel({ section, onClose }: Props) {
  // Held in state and not in a ref, because the element exists only after the first commit.
  // Setting it renders again, and the content then receives the host.
  const [host, setHost] = useState<HTMLElement | null>(null);
  // Keeps the same object until the host changes, so that other renders do not disturb the
  // consumers of the context.
  const actionsHost = useMemo(() => ({ available: true, host }), [host]);
  return (
    <>
      <header className="flex h-10 shrink-0 items-center gap-1.5 border-b pr-2 pl-3">
        <h2 className="min-w-0 flex-1 truncate text-sm font-semibold">{section.title}</h2>
        {section.actions}
        <span ref={setHost} className="contents" />
        <ClosePanelButton onClose={onClose} />
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto">
        <SidebarHeaderActionsHostProvider value={actionsHost}>
          {section.content}
        </SidebarHeaderActionsHostProvider>
      </div>
    </>
  );
}
