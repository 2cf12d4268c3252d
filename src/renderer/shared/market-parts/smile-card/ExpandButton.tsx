import { Maximize2Icon } from 'lucide-react';
import { Button } from '@/ui/Button';

export const ExpandButton = ({ onExpand, className }: { onExpand?: () => void; className?: string }) => (
  <Button
    variant="ghost"
    size="icon-mini"
    title="展开图表"
    aria-label="展开图表"
    className={className}
    onClick={(event) => {
      event.stopPropagation();
      onExpand?.();
    }}
  >
    <Maximize2Icon />
  </Button>
);
