import { AccountSheetContent } from './AccountSheetContent';

export const AccountSummaryWidget = () => (
  <div className="size-full overflow-y-auto bg-card p-3">
    <AccountSheetContent showRuntimeLogs={false} />
  </div>
);
