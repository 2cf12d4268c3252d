import { ArrowLeftRightIcon, FileTextIcon, ScrollTextIcon, WalletIcon } from 'lucide-react';
import type { ComponentType, ReactNode } from 'react';
import { useState } from 'react';
import { Dialog } from '@/ui/Dialog';
import { menuItem } from '@/ui/surface';
import { useAsk } from '../../../shared/order-tickets/questions/open-questions';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { BankTransferDialog } from '../bank-transfer/BankTransferDialog';
import { useTransferDesk } from '../bank-transfer/use-transfer-desk';
import { FundDetailDialog } from './FundDetailDialog';
import { RuntimeLogsDialog } from './RuntimeLogsDialog';
import { SettlementHistoryDialog } from './SettlementHistoryDialog';

export function AccountMenu() {
  const isLoggedIn = useCtpTradingState((state) => state.isLoggedIn);
  const desk = useTransferDesk();
  const ask = useAsk();
  return (
    <nav aria-label="账户操作" className="-mx-2 border-t pt-2">
      <MenuButton
        icon={<ArrowLeftRightIcon />}
        label="资金转账"
        disabled={!isLoggedIn}
        onClick={() => ask((close) => <BankTransferDialog desk={desk} onClose={close} />)}
      />
      <DialogItem icon={<WalletIcon />} label="查询资金" disabled={!isLoggedIn} Content={FundDetailDialog} />
      <DialogItem
        icon={<FileTextIcon />}
        label="查询结算单"
        disabled={!isLoggedIn}
        Content={SettlementHistoryDialog}
      />
      <DialogItem icon={<ScrollTextIcon />} label="运行日志" Content={RuntimeLogsDialog} />
    </nav>
  );
}

interface MenuButtonProps {
  icon: ReactNode;
  label: string;
  disabled?: boolean | undefined;
  onClick: () => void;
}

const MenuButton = ({ icon, label, ...button }: MenuButtonProps) => (
  <button
    type="button"
    className={`${menuItem} w-full hover:bg-secondary disabled:pointer-events-none disabled:text-disabled`}
    {...button}
  >
    {icon}
    {label}
  </button>
);

interface DialogItemProps extends Omit<MenuButtonProps, 'onClick'> {
  /** Lives as long as the menu, so that a dialog opened again shows what it showed. */
  Content: ComponentType<{ isOpen: boolean }>;
}

function DialogItem({ Content, ...button }: DialogItemProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <MenuButton {...button} onClick={() => setOpen(true)} />
      <Dialog open={isOpen} onOpenChange={setOpen}>
        <Content isOpen={isOpen} />
      </Dialog>
    </>
  );
}
