import { Minus, Plus } from 'lucide-react';
import { Button } from '@/ui/Button';
import { CONTENT_ZOOM_FACTORS } from './preference';

interface ClientZoomControlsProps {
  zoomFactor: number;
  onZoomChange(factor: number): void;
}

export function ClientZoomControls({ zoomFactor, onZoomChange }: ClientZoomControlsProps) {
  const percent = Math.round(zoomFactor * 100);
  const step = CONTENT_ZOOM_FACTORS.indexOf(zoomFactor);
  const smaller = CONTENT_ZOOM_FACTORS[step - 1];
  const larger = CONTENT_ZOOM_FACTORS[step + 1];
  return (
    // biome-ignore lint/a11y/useSemanticElements: two buttons and a figure are no form
    <div role="group" aria-label={`界面缩放 ${percent}%`} className="flex items-center gap-0.5">
      <Button
        variant="ghost"
        size="icon-mini"
        aria-label={`缩小界面，当前 ${percent}%`}
        title={`缩小 (Ctrl+-) · 当前 ${percent}%`}
        disabled={smaller === undefined}
        onClick={() => smaller !== undefined && onZoomChange(smaller)}
      >
        <Minus />
      </Button>
      <span aria-hidden="true" className="w-9 text-center">
        {percent}%
      </span>
      <Button
        variant="ghost"
        size="icon-mini"
        aria-label={`放大界面，当前 ${percent}%`}
        title={`放大 (Ctrl++) · 当前 ${percent}%`}
        disabled={larger === undefined}
        onClick={() => larger !== undefined && onZoomChange(larger)}
      >
        <Plus />
      </Button>
    </div>
  );
}
