/*
 * Opens a popover with two ways to a new tab and carries out the one chosen. For a blank tab the
 * creation is awaited before the popover closes and the workspace page comes up; the way through
 * templates closes it at once and goes to the template page.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import { Button } from '@/ui/Button';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { useNavigation, usePathname } from '../../../ground/navigation/navigation';
import { useWorkspaceLayouts } from '../saving/use-workspace-layouts';
import workspace from '../workspace.page';
import templatePage from '../workspace-template.page';
import { NewTabPopover } from './NewTabPopover';
import { hasRoomForTab } from './tab-limit';

export function NewTabButton() {
  const [open, setOpen] = useState(false);
  const { push } = useNavigation();
  const pathname = usePathname();
  const { createBlankTab, isCreatingTab, loaded } = useWorkspaceLayouts();

  const openBlankTab = async () => {
    // The room is checked first, so at the limit no creation is started. Without room, or when
    // creation yields null, the popover stays open and the page doesn't change.
    if (!hasRoomForTab() || (await createBlankTab()) === null) return;
    setOpen(false);
    // The button can be used from other pages too; on the workspace page itself a push would only
    // repeat the current path.
    if (pathname !== workspace.path) push(workspace.path);
  };
  return (
    <Popover open={open} onOpenChange={setOpen}>
      <PopoverTrigger asChild>
        <Button
          variant="outline"
          size="icon-mini"
          aria-label="新建标签"
          title="新建标签"
          disabled={!loaded}
          className="rounded-full! [app-region:no-drag]"
        >
          <Plus />
        </Button>
      </PopoverTrigger>
      <PopoverContent align="start" className="w-120 [app-region:no-drag]" aria-label="新建标签">
        <NewTabPopover
          isCreating={isCreatingTab}
          onOpenBlankTab={() => void openBlankTab()}
          onOpenTemplatePage={() => {
            setOpen(false);
            push(templatePage.path);
          }}
        />
      </PopoverContent>
    </Popover>
  );
}
