import { SlidersHorizontalIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button } from '@/ui/Button';
import { Drawer, DrawerContent, DrawerHeader, DrawerTitle, DrawerTrigger } from '@/ui/Drawer';

interface Props {
  /** The choice of the main series' mode. */
  modeSlot?: ReactNode;
  /** The switches. */
  children: ReactNode;
}

/** The same switches where a chart has no room for a menu. */
export function ChartMoreDrawer({ modeSlot, children }: Props) {
  return (
    <Drawer>
      <DrawerTrigger asChild>
        <Button variant="outline" size="icon" aria-label="图表选项">
          <SlidersHorizontalIcon />
        </Button>
      </DrawerTrigger>
      <DrawerContent className="max-h-[80%]!" aria-describedby={undefined}>
        <DrawerHeader>
          <DrawerTitle>图表选项</DrawerTitle>
        </DrawerHeader>
        <div className="flex flex-col gap-3 overflow-y-auto px-4 pb-4">
          {modeSlot && (
            <section className="grid gap-1.5">
              <h3 className="text-2xs text-muted-foreground">主图模式</h3>
              {modeSlot}
            </section>
          )}
          <div className="flex flex-col">{children}</div>
        </div>
      </DrawerContent>
    </Drawer>
  );
}
