import { XIcon } from 'lucide-react';
import { Button } from '@/ui/Button';
import { WatchlistFeature, WatchlistFeatureHeaderActions } from '../../shared/watchlist/WatchlistFeature';

export const WatchlistPanel = ({ onClose }: { onClose: () => void }) => (
  <section className="flex size-full flex-col">
    <header className="flex h-10 shrink-0 items-center gap-2 border-b pr-1.5 pl-3">
      <h2 className="mr-auto text-sm font-semibold">自选列表</h2>
      <WatchlistFeatureHeaderActions />
      <span aria-hidden="true" className="h-4 w-px bg-border" />
      <Button variant="ghost" size="icon-xs" aria-label="关闭自选列表" onClick={onClose}>
        <XIcon />
      </Button>
    </header>
    <div className="min-h-0 flex-1">
      <WatchlistFeature />
    </div>
  </section>
);
