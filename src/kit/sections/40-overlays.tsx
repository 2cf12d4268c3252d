/*
 * Shows what opens above or floats over the page: dialogs, sheets, drawers, popovers, menus,
 * tooltips, toasts and draggable panels, plus a command palette placed inline. Most layers open
 * from the same small button component, which the trigger of each layer takes over through
 * `asChild`. The layers are given no open state here and manage it themselves. Only the draggable
 * panels keep state in this code, one offset for each panel.
 */
import { CopyIcon, PencilIcon, Trash2Icon } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { useDraggablePanel } from '@/components/floating-panel/use-draggable-panel';
import { NumberInput, ORDER_QUANTITY_QUICK_VALUES } from '@/components/number-input/NumberInput';
import { toast } from '@/components/toast/toast';
import {
  AlertDialog,
  AlertDialogAction,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
  AlertDialogTrigger,
} from '@/ui/AlertDialog';
import { Button } from '@/ui/Button';
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
  CommandShortcut,
} from '@/ui/Command';
import { ContextMenu, ContextMenuContent, ContextMenuItem, ContextMenuTrigger } from '@/ui/ContextMenu';
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from '@/ui/Dialog';
import {
  Drawer,
  DrawerContent,
  DrawerDescription,
  DrawerHeader,
  DrawerTitle,
  DrawerTrigger,
} from '@/ui/Drawer';
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuShortcut,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';
import { Input } from '@/ui/Input';
import { Label } from '@/ui/Label';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { Sheet, SheetContent, SheetDescription, SheetHeader, SheetTitle, SheetTrigger } from '@/ui/Sheet';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { Sample } from '../Sample';

/**
 * The common button for opening a layer. With `asChild`, a trigger renders no button of its own
 * but hands its click handler and ARIA attributes to this component as props. Spreading the rest
 * onto the button is therefore essential: without it the button would appear, yet nothing would
 * open. The declared type names only what callers write by hand; the trigger's props arrive at run
 * time.
 */
function Opener({ children, ...props }: { children: ReactNode; onClick?: () => void }) {
  return (
    <Button variant="outline" size="sm" {...props}>
      {children}
    </Button>
  );
}

/**
 * Puts the kinds of menu item into one menu: plain, with a shortcut, disabled, checkbox, radio,
 * submenu and destructive. The checkbox and the radio group have fixed values and no change
 * handlers, so their marks stay where they are when an item is chosen. The shortcut is only text
 * beside the item; no key is bound here.
 */
function Menu() {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Opener>Menu</Opener>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start">
        <DropdownMenuLabel>标签页</DropdownMenuLabel>
        <DropdownMenuItem>
          <PencilIcon /> 重命名 <DropdownMenuShortcut>F2</DropdownMenuShortcut>
        </DropdownMenuItem>
        <DropdownMenuItem>
          <CopyIcon /> 复制
        </DropdownMenuItem>
        <DropdownMenuItem disabled>移到新窗口</DropdownMenuItem>
        <DropdownMenuSeparator />
        <DropdownMenuCheckboxItem checked>显示合计</DropdownMenuCheckboxItem>
        <DropdownMenuRadioGroup value="a">
          <DropdownMenuRadioItem value="a">按合约</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="b">按品种</DropdownMenuRadioItem>
        </DropdownMenuRadioGroup>
        <DropdownMenuSub>
          <DropdownMenuSubTrigger>自定义列</DropdownMenuSubTrigger>
          <DropdownMenuSubContent>
            <DropdownMenuItem>均价</DropdownMenuItem>
          </DropdownMenuSubContent>
        </DropdownMenuSub>
        <DropdownMenuSeparator />
        <DropdownMenuItem variant="destructive">
          <Trash2Icon /> 删除
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

/**
 * Raises four toasts with one click, so that the kinds can be compared while they are stacked.
 */
function Notices() {
  const show = () => {
    // 60_000 milliseconds is one minute, which leaves time to look at the whole stack.
    toast.success('委托已提交', { description: 'm2605-C-3950 买入开仓 3 手 @ 58.5', duration: 60_000 });
    toast.error('委托被拒', { description: '资金不足：可用 1,204.30，需要 4,125.00', duration: 60_000 });
    // No duration is passed here, unlike for the others. The returned id is kept to build the next
    // one.
    const id = toast.loading('正在上传日志...');
    // The suffix gives this toast an id of its own, apart from the loading toast: if that one got
    // 7, this one gets `7-2`.
    toast.warning('行情延迟超过 30 秒', { id: `${id}-2`, duration: 60_000 });
  };
  return <Opener onClick={show}>Notices</Opener>;
}

/**
 * A small panel that is dragged by its title bar. The offset lives here and makes a round trip:
 * the hook receives it, reports a new one through `onOffsetChange`, and the next render passes
 * that back in. Two instances therefore move independently.
 */
function Ticket({ placement }: { placement: 'center' | 'top-right' }) {
  // Zero on both axes means that the panel starts exactly where `placement` puts it.
  const [offset, setOffset] = useState({ x: 0, y: 0 });
  const { panelRef, panelStyle, dragHandleProps } = useDraggablePanel({
    placement,
    offset,
    onOffsetChange: setOffset,
  });
  // The ref and the style go on the whole panel, while the handle props go on the title bar only,
  // so a press on the text below does not start a drag. `select-none` keeps the title from being
  // selected as text during the movement. The panel is `absolute` and needs a positioned ancestor,
  // which the `relative` box around both tickets provides; that box also clips whatever is dragged
  // past its edge.
  return (
    <div
      ref={panelRef}
      style={panelStyle}
      className="absolute w-44 rounded-lg border border-input bg-popover shadow-float"
    >
      <div {...dragHandleProps} className="cursor-move border-b px-3 py-1.5 font-semibold select-none">
        下单 m2605
      </div>
      <p className="p-3 text-muted-foreground">拖动标题可移动</p>
    </div>
  );
}

/**
 * Each label in the dialog is tied to its input through fixed ids, `name` and `rows`, so these
 * must not be used again on the page while the dialog is open. Of the two footer buttons only the
 * cancel button sits inside `DialogClose`. The context menu's trigger goes without `asChild`: it
 * is a dashed area to right-click, not a button. The command palette is rendered straight into the
 * page, with no dialog around it, so it is visible from the start.
 */
function Content() {
  return (
    <>
      <Sample label="Layers">
        <Dialog>
          <DialogTrigger asChild>
            <Opener>Dialog</Opener>
          </DialogTrigger>
          <DialogContent>
            <DialogHeader>
              <DialogTitle>重命名标签</DialogTitle>
              <DialogDescription>名称显示在窗口顶部。</DialogDescription>
            </DialogHeader>
            <div className="grid gap-1.5">
              <Label htmlFor="name">名称</Label>
              <Input id="name" size="sm" defaultValue="期权交易" />
              <Label htmlFor="rows">行数</Label>
              <NumberInput id="rows" value={10} quickValues={ORDER_QUANTITY_QUICK_VALUES} />
            </div>
            <DialogFooter>
              <DialogClose asChild>
                <Button variant="outline" size="sm">
                  取消
                </Button>
              </DialogClose>
              <Button size="sm">保存</Button>
            </DialogFooter>
          </DialogContent>
        </Dialog>
        <AlertDialog>
          <AlertDialogTrigger asChild>
            <Opener>Alert dialog</Opener>
          </AlertDialogTrigger>
          <AlertDialogContent>
            <AlertDialogHeader>
              <AlertDialogTitle>撤销全部委托？</AlertDialogTitle>
              <AlertDialogDescription>
                12 笔未成交委托会发出撤单请求，已成交部分不受影响。
              </AlertDialogDescription>
            </AlertDialogHeader>
            <AlertDialogFooter>
              <AlertDialogCancel>取消</AlertDialogCancel>
              <AlertDialogAction variant="destructive">全部撤单</AlertDialogAction>
            </AlertDialogFooter>
          </AlertDialogContent>
        </AlertDialog>
        <Sheet>
          <SheetTrigger asChild>
            <Opener>Sheet</Opener>
          </SheetTrigger>
          <SheetContent>
            <SheetHeader>
              <SheetTitle>合约详情</SheetTitle>
              <SheetDescription>m2605 豆粕</SheetDescription>
            </SheetHeader>
          </SheetContent>
        </Sheet>
        <Drawer>
          <DrawerTrigger asChild>
            <Opener>Drawer</Opener>
          </DrawerTrigger>
          <DrawerContent>
            <DrawerHeader>
              <DrawerTitle>功能说明</DrawerTitle>
              <DrawerDescription>从底部滑出。</DrawerDescription>
            </DrawerHeader>
          </DrawerContent>
        </Drawer>
        <Popover>
          <PopoverTrigger asChild>
            <Opener>Popover</Opener>
          </PopoverTrigger>
          <PopoverContent align="start">止损价低于最新价 2.5 %。</PopoverContent>
        </Popover>
        <Menu />
        <Tooltip>
          <TooltipTrigger asChild>
            <Opener>Tooltip</Opener>
          </TooltipTrigger>
          <TooltipContent>平值合约的隐含波动率</TooltipContent>
        </Tooltip>
        <ContextMenu>
          <ContextMenuTrigger className="rounded-md border border-dashed px-3 py-1.5">
            Context menu
          </ContextMenuTrigger>
          <ContextMenuContent>
            <ContextMenuItem>买一价卖出</ContextMenuItem>
            <ContextMenuItem>卖一价买入</ContextMenuItem>
          </ContextMenuContent>
        </ContextMenu>
        <Notices />
      </Sample>
      <Sample label="Floating panels">
        <div className="relative h-44 w-full overflow-hidden rounded-md border bg-background">
          <Ticket placement="center" />
          <Ticket placement="top-right" />
        </div>
      </Sample>
      <Sample label="Command palette">
        <Command className="h-auto w-80 rounded-md border">
          <CommandInput placeholder="搜索合约、页面..." />
          <CommandList>
            <CommandEmpty>没有结果</CommandEmpty>
            <CommandGroup heading="合约">
              <CommandItem>
                m2605 豆粕 <CommandShortcut>大商所</CommandShortcut>
              </CommandItem>
              <CommandItem>
                cu2603 沪铜 <CommandShortcut>上期所</CommandShortcut>
              </CommandItem>
            </CommandGroup>
          </CommandList>
        </Command>
      </Sample>
    </>
  );
}

/**
 * The number at the start of the file name sets the place on the page: `40-overlays` sorts after
 * `30-panels` and before `50-numbers`.
 */
export const section = { title: 'Overlays', Content };
