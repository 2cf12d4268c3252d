import { createLogger } from '@/analytics/client-logger';

export const tradingLogger = createLogger('ctp-trading');
