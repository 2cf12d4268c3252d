import { UpcomingPage } from '../routes/UpcomingPage';
import { TradingAccountStatus } from '../trading/TradingAccountStatus';
import workspace from './workspace.page';

export default function WorkspacePage() {
  return (
    <UpcomingPage page={workspace}>
      <TradingAccountStatus />
    </UpcomingPage>
  );
}
