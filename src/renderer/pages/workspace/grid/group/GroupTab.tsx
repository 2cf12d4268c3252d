/*
 * Draws one tab of a group and turns clicks and keys into the choice of a member. The shown tab
 * also carries the pill, which WidgetGroupTabs slides over from the tab shown before, and a menu
 * to split off or remove its member. A tab that is being dragged out turns invisible but stays in
 * the row, so it keeps its width and the others do not shift.
 */
import { cn } from '@/ui/cn';
import { findWidgetFacts } from '../../../../ground/desk/catalogue/widget-catalogue';
import type { WidgetControlProps } from '../../../../ground/desk/catalogue/widget-view';
import { useWorkspaceStore } from '../../../../ground/desk/tabs/workspace-store';
import type { WidgetMember } from '../../../../ground/desk/tabs/workspace-tab';
import { WIDGET_CONTROLS_CLASS } from '../../frame/frame-classes';
import { UNKNOWN_WIDGET_LABEL } from '../../frame/MergePreviewTabs';
import { WidgetChromeMenuButton } from '../../frame/WidgetChromeMenuButton';
import { WidgetMenuItems } from '../../frame/WidgetHeaderControls';

interface Props {
  member: WidgetMember;
  isShown: boolean;
  /** It is being dragged out. */
  isHidden: boolean;
  /** Of the widget that is seen. */
  controls: WidgetControlProps;
  endsDrag: () => boolean;
  onChoose: () => void;
  onSplit: () => void;
}

export function GroupTab({ member, isShown, isHidden, controls, endsDrag, onChoose, onSplit }: Props) {
  // A type that the catalogue does not know still gets a readable tab and menu name.
  const label = findWidgetFacts(member.type)?.label ?? UNKNOWN_WIDGET_LABEL;
  return (
    <div
      role="tab"
      tabIndex={0}
      aria-selected={isShown}
      data-widget-id={member.id}
      className={cn(
        'widget-group-tab relative flex h-6 shrink-0 cursor-pointer items-center rounded-sm px-1.5 text-xs',
        isShown ? 'font-semibold text-foreground' : 'text-muted-foreground hover:text-foreground',
        isHidden && 'invisible',
      )}
      onClick={(event) => {
        // Letting go of a dragged tab can also fire a click, which must not switch the group to
        // that member.
        if (endsDrag()) event.preventDefault();
        else onChoose();
      }}
      onKeyDown={(event) => {
        // Keys pressed in the menu button bubble up to here. Enter there must open the menu and
        // not choose the tab, so keys from inside are ignored.
        if (event.target !== event.currentTarget || (event.key !== 'Enter' && event.key !== ' ')) return;
        // Space would otherwise scroll the page.
        event.preventDefault();
        onChoose();
      }}
    >
      {isShown && (
        <span data-pill="" aria-hidden="true" className="absolute inset-0 rounded-sm bg-secondary" />
      )}
      <span className="relative max-w-28 truncate">{label}</span>
      {isShown && (
        <span className={cn(WIDGET_CONTROLS_CLASS, 'relative -mr-1 flex')}>
          <WidgetChromeMenuButton
            widgetId={member.id}
            ariaLabel={`${label}菜单`}
            align="start"
            onSplit={onSplit}
            onRemove={() => useWorkspaceStore.getState().removeWidget(member.id)}
          >
            <WidgetMenuItems type={member.type} controls={controls} />
          </WidgetChromeMenuButton>
        </span>
      )}
    </div>
  );
}
