import { QrCodeIcon } from 'lucide-react';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/ui/Dialog';
import {
  BETA_GROUP_QR_CODE_URL,
  markBetaGroupDialogDismissed,
  usePublicApiBetaGroupDialog,
} from './use-beta-group-dialog';

/** At the foot of a page's sidebar: the way into the chat group of those who use the API. */
export function PublicApiSidebarBetaMenu({ isReady }: { isReady: boolean }) {
  const { isOpen, setIsOpen } = usePublicApiBetaGroupDialog(isReady);
  const changeOpen = (next: boolean) => {
    if (!next) markBetaGroupDialogDismissed();
    setIsOpen(next);
  };
  return (
    <div className="border-t p-2">
      <Button
        variant="ghost"
        size="sm"
        className="w-full justify-start text-[0.8125rem] text-muted-foreground hover:text-foreground"
        onClick={(event) => {
          changeOpen(true);
          event.currentTarget.blur();
        }}
      >
        <QrCodeIcon />
        <span className="truncate">加入内测群</span>
      </Button>
      <Dialog open={isOpen} onOpenChange={changeOpen}>
        <DialogContent className="max-h-[85vh] max-w-100 overflow-y-auto">
          <DialogHeader>
            <DialogTitle>加入 Public API 内测群</DialogTitle>
            <DialogDescription>扫码进群，获取接入答疑、接口变更通知与问题反馈。</DialogDescription>
          </DialogHeader>
          <div className="flex flex-col items-center gap-3">
            {BETA_GROUP_QR_CODE_URL ? (
              <img
                src={BETA_GROUP_QR_CODE_URL}
                alt="Public API 内测群二维码"
                className="size-55 rounded-md border bg-on-fill"
              />
            ) : (
              <div className="flex size-55 flex-col items-center justify-center gap-1 rounded-md border border-dashed text-center text-xs">
                <p className="font-semibold">二维码即将更新</p>
                <p className="text-muted-foreground">请稍后再来扫码加群</p>
              </div>
            )}
            <p className="text-xs text-muted-foreground">微信扫一扫即可加入</p>
            <Button variant="outline" className="w-full" onClick={() => changeOpen(false)}>
              稍后再说
            </Button>
          </div>
        </DialogContent>
      </Dialog>
    </div>
  );
}
