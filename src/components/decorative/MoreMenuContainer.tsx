/*
 * Lays out a row of actions in a pill, with a divider between neighbours, and can end it with a
 * button that opens a popover. An action is either drawn by its own render function or handed to a
 * shared button that shows its active, disabled and dot states. The component keeps no state of
 * its own: what is active comes in with the actions, and the popover is given no open state from
 * here.
 */
import { EllipsisIcon } from 'lucide-react';
import { type ComponentProps, Fragment, type ReactNode } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';

/**
 * The type tells the two shapes apart; a button may leave it out, so code has to test for 'custom'
 * and treat the rest as buttons.
 */
type MoreMenuAction =
  | { type: 'custom'; key: string; render: () => ReactNode }
  | {
      type?: 'button';
      /**
       * Serves as the React key of the action together with its divider, so it must be unique
       * within the row.
       */
      key: string;
      /**
       * The icon is hidden from screen readers, so the button takes its name from the label.
       */
      label: ReactNode;
      icon?: ReactNode;
      onClick?: () => void;
      disabled?: boolean;
      /**
       * False and undefined look the same but differ for screen readers: false makes a toggle that
       * is off, undefined a plain button.
       */
      isActive?: boolean;
      /** Turns the icon by half a turn while the action is active. */
      rotateIconOnActive?: boolean;
      /** Something behind it is in force that can't be seen from here; this says what. */
      dot?: string | false;
    };

type MoreMenu = {
  label?: ReactNode;
  /**
   * Null or undefined brings the default ellipsis; false passes the ?? and shows no icon. The
   * label falls back in the same way.
   */
  icon?: ReactNode;
  beforeIcon?: ReactNode;
  content: ReactNode;
  triggerClassName?: string;
  contentClassName?: string;
} & Pick<ComponentProps<typeof PopoverContent>, 'align' | 'sideOffset'>;

type MoreMenuContainerProps = {
  actions?: readonly MoreMenuAction[];
  moreMenu?: MoreMenu;
  className?: string;
};

/**
 * Shared by the action buttons and the trigger of the menu, so that both keep the same shape and
 * icon size.
 */
const PILL_BUTTON = 'rounded-full px-2.5 [&_svg]:size-3.5';

function MoreMenuDivider() {
  return <span aria-hidden="true" className="h-3.5 w-px shrink-0 bg-border" />;
}

function ActionButton({ action }: { action: Exclude<MoreMenuAction, { type: 'custom' }> }) {
  // The default for isActive serves the styling alone. aria-pressed reads action.isActive instead,
  // because undefined leaves the attribute out.
  const { label, icon, onClick, disabled, isActive = false, rotateIconOnActive } = action;
  return (
    <Button
      variant={isActive ? 'default' : 'ghost'}
      size="xs"
      aria-pressed={action.isActive}
      disabled={disabled}
      onClick={onClick}
      className={cn(PILL_BUTTON, 'font-normal')}
    >
      {icon && (
        <span
          aria-hidden="true"
          className={cn('transition-transform duration-200', rotateIconOnActive && isActive && 'rotate-180')}
        >
          {icon}
        </span>
      )}
      {label}
      {action.dot && (
        <span
          role="img"
          aria-label={action.dot}
          title={action.dot}
          className={cn('size-1.5 rounded-full', isActive ? 'bg-current' : 'bg-highlight')}
        />
      )}
    </Button>
  );
}

/** A pill of actions, with what does not fit behind "更多". */
export function MoreMenuContainer({ actions = [], moreMenu, className }: MoreMenuContainerProps) {
  // Dividers stand before an item, never after it: three actions get two, and the menu adds one
  // more if an action precedes it.
  return (
    <div
      className={cn(
        'inline-flex w-fit items-center gap-1 rounded-full border bg-card p-0.5 shadow-raised',
        className,
      )}
    >
      {actions.map((action, index) => (
        <Fragment key={action.key}>
          {index > 0 && <MoreMenuDivider />}
          {action.type === 'custom' ? action.render() : <ActionButton action={action} />}
        </Fragment>
      ))}
      {moreMenu && (
        <>
          {actions.length > 0 && <MoreMenuDivider />}
          <Popover>
            <PopoverTrigger asChild>
              <Button
                variant="ghost"
                size="xs"
                className={cn(PILL_BUTTON, 'font-normal', moreMenu.triggerClassName)}
              >
                {moreMenu.beforeIcon}
                {moreMenu.icon ?? <EllipsisIcon />}
                {moreMenu.label ?? '更多'}
              </Button>
            </PopoverTrigger>
            <PopoverContent
              align={moreMenu.align ?? 'end'}
              sideOffset={moreMenu.sideOffset ?? 10}
              className={cn('flex w-auto flex-col items-center gap-2', moreMenu.contentClassName)}
            >
              {moreMenu.content}
            </PopoverContent>
          </Popover>
        </>
      )}
    </div>
  );
}
