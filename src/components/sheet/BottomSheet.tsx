import type { ComponentProps, ReactNode } from 'react';
import { Drawer, DrawerContent, DrawerTitle } from '@/ui/Drawer';

const SNAP_POINTS = [0, 0.2, 0.5, 1];

type SheetOptions = Omit<ComponentProps<typeof Drawer>, 'open' | 'snapPoints' | 'fadeFromIndex' | 'children'>;

type BottomSheetProps = SheetOptions & {
  isOpen: boolean;
  setOpen: (open: false) => void;
  /** Fractions of the window's height, from 0 (closed) to 1. It opens at the second. */
  snapPoints?: readonly number[];
  /** What the sheet is called for assistive technology. */
  label?: string;
  children: ReactNode;
};

/** Slides up from the bottom edge where a wide window would open a popover. */
export function BottomSheet({
  isOpen,
  setOpen,
  snapPoints = SNAP_POINTS,
  label = '更多选项',
  children,
  ...options
}: BottomSheetProps) {
  return (
    <Drawer
      open={isOpen}
      onOpenChange={(open) => {
        if (!open) setOpen(false);
      }}
      // Resting at 0 would be an open sheet that nobody sees; dragged below its lowest point it closes.
      snapPoints={snapPoints.filter((point) => point > 0)}
      {...options}
    >
      <DrawerContent
        showOverlay={false}
        aria-describedby={undefined}
        className="h-full data-[vaul-drawer-direction=bottom]:max-h-full"
      >
        <div className="flex h-6 shrink-0 items-center justify-center">
          <DrawerTitle className="sr-only">{label}</DrawerTitle>
          <span className="h-1 w-10 rounded-full bg-input" />
        </div>
        <div
          data-vaul-no-drag
          className="h-[calc(var(--window-height)-var(--snap-point-height,0px)/var(--page-scale)-1.5rem)] overflow-y-auto px-3 pb-3"
        >
          {children}
        </div>
      </DrawerContent>
    </Drawer>
  );
}
