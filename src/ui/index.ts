export {
  AlertDialog,
  AlertDialogAction,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogOverlay,
  AlertDialogPortal,
  AlertDialogTitle,
  AlertDialogTrigger,
} from './AlertDialog';
export { Avatar, AvatarFallback, AvatarImage } from './Avatar';
export { Button, type ButtonProps, buttonVariants } from './Button';
export { Calendar, type CalendarProps } from './Calendar';
export { Card, CardAction, CardContent, CardDescription, CardFooter, CardHeader, CardTitle } from './Card';
export { Checkbox } from './Checkbox';
export { Collapsible, CollapsibleContent, CollapsibleTrigger } from './Collapsible';
export {
  Command,
  CommandDialog,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
  CommandSeparator,
  CommandShortcut,
} from './Command';
export { ComposedInput } from './ComposedInput';
export {
  ContextMenu,
  ContextMenuCheckboxItem,
  ContextMenuContent,
  ContextMenuGroup,
  ContextMenuItem,
  ContextMenuLabel,
  ContextMenuPortal,
  ContextMenuRadioGroup,
  ContextMenuRadioItem,
  ContextMenuSeparator,
  ContextMenuShortcut,
  ContextMenuSub,
  ContextMenuSubContent,
  ContextMenuSubTrigger,
  ContextMenuTrigger,
} from './ContextMenu';
export { cn } from './cn';
export { escapeUnlessComposing, isComposing } from './composition';
export {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogOverlay,
  DialogPortal,
  DialogTitle,
  DialogTrigger,
} from './Dialog';
export {
  Drawer,
  DrawerClose,
  DrawerContent,
  DrawerDescription,
  DrawerFooter,
  DrawerHandle,
  DrawerHeader,
  DrawerOverlay,
  DrawerPortal,
  DrawerTitle,
  DrawerTrigger,
} from './Drawer';
export {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuGroup,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuPortal,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuShortcut,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
} from './DropdownMenu';
export {
  Form,
  FormControl,
  FormDescription,
  FormField,
  FormItem,
  FormLabel,
  FormMessage,
  useFormField,
} from './Form';
export { HoverCard, HoverCardContent, HoverCardTrigger } from './HoverCard';
export { Input, type InputProps, inputVariants } from './Input';
export {
  InputGroup,
  InputGroupAddon,
  InputGroupButton,
  InputGroupInput,
  inputGroupButtonVariants,
} from './InputGroup';
export { Kbd, KbdGroup } from './Kbd';
export { Label } from './Label';
export { Popover, PopoverAnchor, PopoverClose, PopoverContent, PopoverTrigger } from './Popover';
export { Progress } from './Progress';
export { RadioGroup, RadioGroupItem } from './RadioGroup';
export { ResizableHandle, ResizablePanel, ResizablePanelGroup } from './Resizable';
export { ScrollArea, ScrollBar } from './ScrollArea';
export {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectLabel,
  SelectSeparator,
  SelectTrigger,
  SelectValue,
} from './Select';
export { Separator } from './Separator';
export {
  Sheet,
  SheetClose,
  SheetContent,
  SheetDescription,
  SheetFooter,
  SheetHeader,
  SheetOverlay,
  SheetPortal,
  SheetTitle,
  SheetTrigger,
} from './Sheet';
export { Skeleton } from './Skeleton';
export { Slider } from './Slider';
export { Spinner } from './Spinner';
export { Switch } from './Switch';
export { fieldSurface, floatingSurface, menuItem } from './surface';
export { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from './Table';
export { Tabs, TabsContent, TabsList, TabsTrigger } from './Tabs';
export { Textarea } from './Textarea';
export { ToggleGroup, ToggleGroupItem } from './ToggleGroup';
export { Tooltip, TooltipContent, TooltipProvider, TooltipTrigger } from './Tooltip';
export { type ThemeName, useThemeName } from './theme-name';
export { type VariantOf, variants } from './variants';
