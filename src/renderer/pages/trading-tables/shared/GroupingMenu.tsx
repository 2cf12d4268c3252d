import { Rows3Icon } from 'lucide-react';
import {
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '@/ui/DropdownMenu';

interface Props {
  value: string;
  onChange: (grouping: string) => void;
}

/** Whether the rows of one product stand together. */
export const GroupingMenu = ({ value, onChange }: Props) => (
  <DropdownMenuSub>
    <DropdownMenuSubTrigger>
      <Rows3Icon />
      分组
    </DropdownMenuSubTrigger>
    <DropdownMenuSubContent>
      <DropdownMenuRadioGroup value={value} onValueChange={onChange}>
        <DropdownMenuRadioItem value="product">按品种分组</DropdownMenuRadioItem>
        <DropdownMenuRadioItem value="none">不分组</DropdownMenuRadioItem>
      </DropdownMenuRadioGroup>
    </DropdownMenuSubContent>
  </DropdownMenuSub>
);
