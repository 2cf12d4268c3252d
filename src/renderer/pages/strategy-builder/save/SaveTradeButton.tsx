/*
 * Shows the save button and whatever the saving has come to: a notice, the form, the success
 * dialog or the share view. useSaveTradeDialog owns the form and the saved record, and their
 * presence decides what is rendered. The trade being shared is the one piece of state held here.
 */
import { SaveIcon } from 'lucide-react';
import { lazy, Suspense, useState } from 'react';
import type { TradeRecord } from '@/http/trades/trades-contract';
import type { Currency } from '@/shared-core/format/currency';
import type { SaveTradeSpec } from '@/strategy-core/records/order-items';
import { Button } from '@/ui/Button';
import { useNavigation } from '../../../ground/navigation/navigation';
import { useAuthStore } from '../../../ground/session/auth-store';
import { SaveSuccessModal } from '../../../shared/order-tickets/saved-trade/SaveSuccessModal';
import page from '../strategy-builder.page';
import { copyTradeShareLink } from '../trade/copy-trade-share-link';
import { SaveTradeDialog } from './SaveTradeDialog';
import type { SaveBehavior } from './save-behavior';
import { useSaveTradeDialog } from './use-save-trade-dialog';

/**
 * Loaded when a trade is first shared; until it arrives the Suspense below, having no fallback,
 * shows nothing.
 */
const SavedTradeShare = lazy(() => import('../trade/SavedTradeShare'));

interface Props {
  /** None while there is no strategy. */
  getSaveTradeSpec: () => SaveTradeSpec | undefined;
  getStrategyName: () => string;
  /** That of the strategy's product. */
  currency?: Currency;
  saveBehavior?: SaveBehavior;
}

/**
 * One object for the whole module, so a missing prop keeps the same identity between renders.
 */
const NO_BEHAVIOR: SaveBehavior = {};

/** Keeps the strategy on the screen with the service, as a trade whose profit can be followed. */
export default function SaveTradeButton({ saveBehavior = NO_BEHAVIOR, ...strategy }: Props) {
  const isSignedIn = useAuthStore(({ isAuthenticated }) => isAuthenticated);
  const { model, savedTradeRecord, ...saving } = useSaveTradeDialog({ ...strategy, saveBehavior });
  // Separate from savedTradeRecord, which closeSuccess clears: the share view can stay open after
  // the success dialog has gone.
  const [shared, setShared] = useState<TradeRecord>();
  const { showSuccessDialog = true, onCopyTradeLink = copyTradeShareLink } = saveBehavior;
  const { push } = useNavigation();
  // Used when the page brings no onViewSavedTrades of its own. A record with code x1 leads to the
  // builder's path followed by /x1.
  const openTrade = () => savedTradeRecord && push(`${page.path}/${savedTradeRecord.code}`);
  return (
    <span title={isSignedIn ? undefined : '需要登录后才能保存交易'}>
      <Button
        variant="outline"
        size="xs"
        disabled={!isSignedIn || saving.pending}
        onClick={saving.openDialog}
      >
        <SaveIcon />
        保存交易
      </Button>
      {saving.notice && (
        <span role="status" className="ml-2 text-2xs text-muted-foreground">
          {saving.notice}
        </span>
      )}
      {model && <SaveTradeDialog model={model} />}
      {savedTradeRecord && (
        <SaveSuccessModal
          open={showSuccessDialog}
          onOpenChange={(isOpen) => !isOpen && saving.closeSuccess()}
          tradeRecord={savedTradeRecord}
          onCopyTradeLink={onCopyTradeLink}
          onViewSavedTrades={saveBehavior.onViewSavedTrades ?? openTrade}
          onShareTrade={() => setShared(savedTradeRecord)}
        />
      )}
      {shared && (
        <Suspense>
          <SavedTradeShare trade={shared} onClose={() => setShared(undefined)} />
        </Suspense>
      )}
    </span>
  );
}
