import { type RefObject, useEffect, useRef, useState } from 'react';
import type { FeedbackNotification } from '@/bridge';
import { STAYING_MS } from '@/components/toast/notice-clock';
import { toast } from '@/components/toast/toast';
import type { RequestCommand } from '@/ctp-trading/requests/trading-command';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import {
  AlertDialog,
  AlertDialogAction,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from '@/ui/AlertDialog';
import { cn } from '@/ui/cn';
import { usePathname } from '../../../ground/navigation/navigation';
import { isLoginRoute, SIGN_IN_PATHS } from '../../../ground/navigation/paths';
import { useAuthStore } from '../../../ground/session/auth-store';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { useAskedStopChange } from '../../../shared/trading/feedback/asked-stop-change';
import { orderNews } from '../../../shared/trading/feedback/order-news-notice';
import { noteRefusal } from '../../../shared/trading/feedback/refused-orders';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { createFeedbackReader } from './feedback-reader';
import { createHeldNotices } from './held-notices';
import { createJoinedRefusals } from './joined-refusals';
import { carryOutOffer } from './offered-command';
import { createOffersOfAccount } from './offers-of-account';
import { noteShownNotice } from './shown-notices';
import { ctpSoundPlayer } from './sound-player';

const offers = createOffersOfAccount<FeedbackNotification>(toast.dismiss, (noticeId, notice, account) => {
  const number = account.slice(account.indexOf('|') + 1);
  const { description } = notice;
  if (!description.startsWith(number))
    showNotice({ ...notice, corrects: true, description: `${number}：${description}` }, noticeId);
});

async function carryOut(command: RequestCommand): Promise<void> {
  const api = getElectronAPI();
  const result = api && (await carryOutOffer(command, api));
  if (!result) return;
  const { tone, title, description } = result;
  // Whoever deletes one stop after the other needs to be told once: more would push the next notice over the buttons.
  toast[tone](title, { ...(tone === 'success' && { id: 'offer-carried-out' }), description });
}

/** One line below the other, all that is to be said of a refused order would lie over the buttons that order again. */
const MOST_LINES = 6;

const Lines = ({ text }: { text: string }) => (
  <span className={cn('whitespace-pre-line', text.split('\n').length > MOST_LINES && 'block columns-2')}>
    {text}
  </span>
);

/** `shownId`: of the notice whose place it takes. */
function showNotice(notification: FeedbackNotification, shownId?: string): string {
  const { corrects, tone, title, description, multiline, stays, action } = notification;
  const id = shownId ?? (notification.id && `ctp:${notification.id}`);
  const noticeId = toast[tone](title, {
    ...(id && { id, corrects }),
    description: multiline ? <Lines text={description} /> : description,
    ...(stays && { duration: stays === 'until-closed' ? Number.POSITIVE_INFINITY : STAYING_MS }),
    ...(action && {
      action: {
        label: action.label,
        onClick: (event) => {
          // The library would take it away itself, and no other would come in its place.
          event.preventDefault();
          for (const command of action.commands) void carryOut(command);
          // The user may think better of it: the stop is as it was until he has changed it.
          if (action.changesStop) useAskedStopChange.setState({ asked: action.changesStop });
          else toast.dismiss(noticeId);
        },
      },
    }),
  });
  noteShownNotice(noticeId);
  if (!shownId) offers.note(noticeId, notification);
  return noticeId;
}

const showRefusal = createJoinedRefusals(showNotice);

function showToast(notification: FeedbackNotification): void {
  const { id, title, news, refusal } = notification;
  if (refusal) showRefusal(notification, refusal);
  // One with a name takes the place of a warning.
  else if (news && !id) orderNews.tell(news.map((line) => `${title} ${line}`));
  else showNotice(notification);
}

/** Of a practice account and a real one, only the site tells which is which. */
const selectAccount = ({
  isLoggedIn,
  isInitializing,
  currentSiteId,
  account: { accountId },
}: TradingState) =>
  isLoggedIn && !isInitializing && accountId !== '-' ? `${currentSiteId}|${accountId}` : '';

/** Tells the user what the main process reports of his orders, as notices, messages and sounds. */
export function CtpFeedbackHost({ soundEnabled }: { soundEnabled: RefObject<boolean> }) {
  const [message, setMessage] = useState<FeedbackNotification>();
  const [open, setOpen] = useState(false);
  const [held] = useState(() => createHeldNotices(showToast));
  const userId = useAuthStore(({ user }) => user?.id);
  const account = useCtpTradingState(selectAccount);
  useEffect(() => {
    if (!account) offers.end();
    else if (offers.begin(account)) orderNews.end();
  }, [account]);
  const tradingDay = useCtpTradingState((state) => state.tradingDay);
  const knownDay = useRef(tradingDay);
  useEffect(() => {
    // Nobody is logged in: the same day may go on.
    if (!tradingDay || tradingDay === knownDay.current) return;
    knownDay.current = tradingDay;
    orderNews.end();
    offers.endDay();
    held.endDay();
  }, [held, tradingDay]);
  const isSigningIn = (Object.values(SIGN_IN_PATHS) as string[]).includes(usePathname());

  useEffect(() => {
    if (userId !== undefined && !isSigningIn) held.deliver(userId);
  }, [held, userId, isSigningIn]);

  useEffect(() => {
    ctpSoundPlayer.prepare();
    const read = createFeedbackReader({
      isLoginRoute,
      isSoundEnabled: () => soundEnabled.current,
      playSound: (sound) => ctpSoundPlayer.play(sound),
      showDialog: (notification) => {
        setMessage(notification);
        setOpen(true);
      },
      showToast,
      hold: held.hold,
    });
    return getElectronAPI()?.onCtpFeedback((feedback) => {
      noteRefusal(feedback);
      read(feedback);
    });
  }, [soundEnabled, held]);

  return (
    <AlertDialog open={open} onOpenChange={setOpen}>
      <AlertDialogContent className="w-96">
        <AlertDialogHeader>
          <AlertDialogTitle>{message?.title}</AlertDialogTitle>
          <AlertDialogDescription className="whitespace-pre-line">
            {message?.description}
          </AlertDialogDescription>
        </AlertDialogHeader>
        <AlertDialogFooter>
          <AlertDialogAction>确定</AlertDialogAction>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  );
}
