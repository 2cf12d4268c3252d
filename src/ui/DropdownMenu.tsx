/*
 * Wraps Radix's dropdown menu parts in the app's look, submenus included. DropdownMenuContent and
 * DropdownMenuSubContent each bring their own portal and layer style, so callers nest them
 * straight in DropdownMenu and DropdownMenuSub. Entries, labels and separators go inside and share
 * their base classes through the surface module. Only the main content handles clicks and the
 * focus on closing. Open and checked state stays with Radix, which reports it through data
 * attributes and indicators.
 */
import { CheckIcon, ChevronRightIcon } from 'lucide-react';
import { DropdownMenu as MenuPrimitive } from 'radix-ui';
import type { ComponentProps } from 'react';
import { cn } from './cn';
import { takeNoneWhileClosing } from './double-click';
import { leaveTakenFocus } from './FocusReturn';
import { useLayerStyle } from './ScaledPage';
import { floatingSurface, menuItem, menuLabel, menuList, menuSeparator } from './surface';

export const DropdownMenu = MenuPrimitive.Root;
export const DropdownMenuTrigger = MenuPrimitive.Trigger;
export const DropdownMenuPortal = MenuPrimitive.Portal;
export const DropdownMenuSub = MenuPrimitive.Sub;
export const DropdownMenuRadioGroup = MenuPrimitive.RadioGroup;

/**
 * Props are spread last, so a caller that passes onCloseAutoFocus or onClickCapture replaces the
 * handler set here instead of adding to it.
 */
export function DropdownMenuContent({
  className,
  style,
  sideOffset = 4,
  ...props
}: ComponentProps<typeof MenuPrimitive.Content>) {
  // The caller's style goes through the hook, and since style is taken out of props, the spread
  // can't overwrite the result.
  const layer = useLayerStyle(style);
  // The click handler sits in the capture phase to run ahead of those on the entries. React passes
  // events through portals along the component tree, so it also sees clicks in submenus nested in
  // this content.
  return (
    <MenuPrimitive.Portal>
      <MenuPrimitive.Content
        data-slot="dropdown-menu-content"
        sideOffset={sideOffset}
        collisionPadding={8}
        onCloseAutoFocus={leaveTakenFocus}
        onClickCapture={takeNoneWhileClosing}
        style={layer}
        className={cn(
          floatingSurface,
          menuList,
          'max-h-(--room-height) max-w-(--room-width) origin-(--radix-dropdown-menu-content-transform-origin)',
          className,
        )}
        {...props}
      />
    </MenuPrimitive.Portal>
  );
}

type ItemProps = ComponentProps<typeof MenuPrimitive.Item> & {
  /**
   * Indents the text by as much as a checkbox or radio entry does, so that plain entries line up
   * with them.
   */
  inset?: boolean;
  variant?: 'default' | 'destructive';
};

/**
 * The destructive variant also colours the highlighted state, and marks the icon colour as
 * important so that other icon classes don't win over it.
 */
export function DropdownMenuItem({ className, inset, variant = 'default', ...props }: ItemProps) {
  return (
    <MenuPrimitive.Item
      data-slot="dropdown-menu-item"
      className={cn(
        menuItem,
        inset && 'pl-7',
        variant === 'destructive' &&
          'text-destructive data-[highlighted]:bg-destructive-soft data-[highlighted]:text-destructive [&_svg]:text-destructive!',
        className,
      )}
      {...props}
    />
  );
}

/**
 * Radix draws the indicator only while the entry is checked. It is positioned absolutely in the
 * left padding, so the text doesn't shift when the tick comes and goes.
 */
export function DropdownMenuCheckboxItem({
  className,
  children,
  ...props
}: ComponentProps<typeof MenuPrimitive.CheckboxItem>) {
  return (
    <MenuPrimitive.CheckboxItem
      data-slot="dropdown-menu-checkbox-item"
      className={cn(menuItem, 'pl-7', className)}
      {...props}
    >
      <MenuPrimitive.ItemIndicator className="absolute left-2">
        <CheckIcon className="text-primary-ink" />
      </MenuPrimitive.ItemIndicator>
      {children}
    </MenuPrimitive.CheckboxItem>
  );
}

/**
 * Whether it is ticked follows from the value of the DropdownMenuRadioGroup around it, so it has
 * to lie in one.
 */
export function DropdownMenuRadioItem({
  className,
  children,
  ...props
}: ComponentProps<typeof MenuPrimitive.RadioItem>) {
  return (
    <MenuPrimitive.RadioItem
      data-slot="dropdown-menu-radio-item"
      className={cn(menuItem, 'pl-7', className)}
      {...props}
    >
      <MenuPrimitive.ItemIndicator className="absolute left-2">
        <CheckIcon className="text-primary-ink" />
      </MenuPrimitive.ItemIndicator>
      {children}
    </MenuPrimitive.RadioItem>
  );
}

export function DropdownMenuLabel({ className, ...props }: ComponentProps<typeof MenuPrimitive.Label>) {
  return (
    <MenuPrimitive.Label data-slot="dropdown-menu-label" className={cn(menuLabel, className)} {...props} />
  );
}

export function DropdownMenuSeparator({
  className,
  ...props
}: ComponentProps<typeof MenuPrimitive.Separator>) {
  return (
    <MenuPrimitive.Separator
      data-slot="dropdown-menu-separator"
      className={cn(menuSeparator, className)}
      {...props}
    />
  );
}

/**
 * Only shows the keys; it binds none. The automatic margin pushes it away from the entry's text.
 */
export function DropdownMenuShortcut({ className, ...props }: ComponentProps<'span'>) {
  return (
    <span
      data-slot="dropdown-menu-shortcut"
      className={cn('ml-auto pl-4 text-2xs text-muted-foreground', className)}
      {...props}
    />
  );
}

/**
 * Radix keeps data-state at open while the submenu shows, so this entry stays shaded after the
 * highlight has moved on into the submenu.
 */
export function DropdownMenuSubTrigger({
  className,
  children,
  ...props
}: ComponentProps<typeof MenuPrimitive.SubTrigger>) {
  return (
    <MenuPrimitive.SubTrigger
      data-slot="dropdown-menu-sub-trigger"
      className={cn(menuItem, 'data-[state=open]:bg-secondary', className)}
      {...props}
    >
      {children}
      <ChevronRightIcon className="ml-auto" />
    </MenuPrimitive.SubTrigger>
  );
}

/**
 * Sets no sideOffset, unlike the main content, so Radix's own default applies unless the caller
 * passes one.
 */
export function DropdownMenuSubContent({
  className,
  style,
  ...props
}: ComponentProps<typeof MenuPrimitive.SubContent>) {
  const layer = useLayerStyle(style);
  return (
    <MenuPrimitive.Portal>
      <MenuPrimitive.SubContent
        data-slot="dropdown-menu-sub-content"
        collisionPadding={8}
        style={layer}
        className={cn(
          floatingSurface,
          menuList,
          'max-h-(--room-height) max-w-(--room-width) origin-(--radix-dropdown-menu-content-transform-origin)',
          className,
        )}
        {...props}
      />
    </MenuPrimitive.Portal>
  );
}
