import { CheckIcon, ChevronRightIcon } from 'lucide-react';
import { ContextMenu as MenuPrimitive } from 'radix-ui';
import type { ComponentProps } from 'react';
import { cn } from './cn';
import { takeNoneWhileClosing } from './double-click';
import { leaveTakenFocus } from './FocusReturn';
import { useLayerStyle } from './ScaledPage';
import { floatingSurface, menuItem, menuList, menuSeparator } from './surface';

export const ContextMenu = MenuPrimitive.Root;
export const ContextMenuTrigger = MenuPrimitive.Trigger;
export const ContextMenuSub = MenuPrimitive.Sub;
export const ContextMenuRadioGroup = MenuPrimitive.RadioGroup;

export function ContextMenuContent({
  className,
  style,
  ...props
}: ComponentProps<typeof MenuPrimitive.Content>) {
  const layer = useLayerStyle(style);
  return (
    <MenuPrimitive.Portal>
      <MenuPrimitive.Content
        data-slot="context-menu-content"
        collisionPadding={8}
        onCloseAutoFocus={leaveTakenFocus}
        onClickCapture={takeNoneWhileClosing}
        style={layer}
        className={cn(
          floatingSurface,
          menuList,
          'max-h-(--room-height) max-w-(--room-width) origin-(--radix-context-menu-content-transform-origin)',
          className,
        )}
        {...props}
      />
    </MenuPrimitive.Portal>
  );
}

type ItemProps = ComponentProps<typeof MenuPrimitive.Item> & {
  inset?: boolean;
  variant?: 'default' | 'destructive';
};

export function ContextMenuItem({ className, inset, variant = 'default', ...props }: ItemProps) {
  return (
    <MenuPrimitive.Item
      data-slot="context-menu-item"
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

export function ContextMenuRadioItem({
  className,
  children,
  ...props
}: ComponentProps<typeof MenuPrimitive.RadioItem>) {
  return (
    <MenuPrimitive.RadioItem
      data-slot="context-menu-radio-item"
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

export function ContextMenuSeparator({
  className,
  ...props
}: ComponentProps<typeof MenuPrimitive.Separator>) {
  return (
    <MenuPrimitive.Separator
      data-slot="context-menu-separator"
      className={cn(menuSeparator, className)}
      {...props}
    />
  );
}

export function ContextMenuSubTrigger({
  className,
  children,
  ...props
}: ComponentProps<typeof MenuPrimitive.SubTrigger>) {
  return (
    <MenuPrimitive.SubTrigger
      data-slot="context-menu-sub-trigger"
      className={cn(menuItem, 'data-[state=open]:bg-secondary', className)}
      {...props}
    >
      {children}
      <ChevronRightIcon className="ml-auto" />
    </MenuPrimitive.SubTrigger>
  );
}

export function ContextMenuSubContent({
  className,
  style,
  ...props
}: ComponentProps<typeof MenuPrimitive.SubContent>) {
  const layer = useLayerStyle(style);
  return (
    <MenuPrimitive.Portal>
      <MenuPrimitive.SubContent
        data-slot="context-menu-sub-content"
        collisionPadding={8}
        style={layer}
        className={cn(
          floatingSurface,
          menuList,
          'max-h-(--room-height) max-w-(--room-width) origin-(--radix-context-menu-content-transform-origin)',
          className,
        )}
        {...props}
      />
    </MenuPrimitive.Portal>
  );
}
