import { createLogger } from '@/analytics/client-logger';

export const shellLogger = createLogger('shell');
