import type { SessionRecords } from '@/ctp-trading/records/session-health';
import { OutdatedNotice } from '../../../shared/trading/health/HealthNotice';

/** Stands between the title and the header of a table whose rows may be old. */
export const TableNotice = ({ records }: { records: SessionRecords }) => (
  <OutdatedNotice records={records} className="border-b px-2 py-1" />
);
