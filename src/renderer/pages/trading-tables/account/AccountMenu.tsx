import { ArrowLeftRightIcon, FileTextIcon, ScrollTextIcon, WalletIcon } from 'lucide-react';
import type { ComponentType, ReactNode } from 'react';
import { useState } from 'react';
import { Dialog } from '@/ui/Dialog';
import { menuItem } from '@/ui/surface';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { BankTransferDialog } from '../bank-transfer/BankTransferDialog';
import { FundDetailDialog } from './FundDetailDialog';
import { RuntimeLogsDialog } from './RuntimeLogsDialog';
import { SettlementHistoryDialog } from './SettlementHistoryDialog';

export function AccountMenu() {
  const isLoggedIn = useCtpTradingState((state) => state.isLoggedIn);
  return (
    <nav aria-label="账户操作" className="-mx-2 border-t pt-2">
      <MenuItem
        icon={<ArrowLeftRightIcon />}
        label="资金转账"
        disabled={!isLoggedIn}
        Content={BankTransferDialog}
      />
      <MenuItem icon={<WalletIcon />} label="查询资金" disabled={!isLoggedIn} Content={FundDetailDialog} />
      <MenuItem
        icon={<FileTextIcon />}
        label="查询结算单"
        disabled={!isLoggedIn}
        Content={SettlementHistoryDialog}
      />
      <MenuItem icon={<ScrollTextIcon />} label="运行日志" Content={RuntimeLogsDialog} />
    </nav>
  );
}

interface MenuItemProps {
  icon: ReactNode;
  label: string;
  disabled?: boolean;
  /** Lives as long as the menu, so that a dialog opened again shows what it showed. */
  Content: ComponentType<{ isOpen: boolean }>;
}

function MenuItem({ icon, label, disabled, Content }: MenuItemProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <button
        type="button"
        disabled={disabled}
        onClick={() => setOpen(true)}
        className={`${menuItem} w-full hover:bg-secondary disabled:pointer-events-none disabled:text-disabled`}
      >
        {icon}
        {label}
      </button>
      <Dialog open={isOpen} onOpenChange={setOpen}>
        <Content isOpen={isOpen} />
      </Dialog>
    </>
  );
}
