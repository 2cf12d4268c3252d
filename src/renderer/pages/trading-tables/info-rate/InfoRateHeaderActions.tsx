import { SettingsIcon } from 'lucide-react';
import { useState } from 'react';
import { Button } from '@/ui/Button';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { useCtpTradingSessionView } from '../../../shared/trading/provider/hooks';
import { InfoRateThresholdDialog } from './InfoRateThresholdDialog';

export function InfoRateHeaderActions() {
  const isReady = useCtpTradingSessionView().phase === 'ready';
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Tooltip>
        <TooltipTrigger asChild>
          <Button
            variant="ghost"
            size="icon-mini"
            aria-label="阈值设置"
            disabled={!isReady}
            onClick={() => setOpen(true)}
          >
            <SettingsIcon />
          </Button>
        </TooltipTrigger>
        <TooltipContent side="bottom">阈值设置</TooltipContent>
      </Tooltip>
      <InfoRateThresholdDialog open={isOpen} onOpenChange={setOpen} />
    </>
  );
}
