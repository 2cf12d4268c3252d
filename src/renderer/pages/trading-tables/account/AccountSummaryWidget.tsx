import { AccountSheetContent } from './AccountSheetContent';

export const AccountSummaryWidget = () => (
  <div className="size-full overflow-y-auto bg-card px-3 py-2">
    <AccountSheetContent showRuntimeLogs={false} />
  </div>
);
