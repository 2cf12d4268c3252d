import { createLogger } from '@/analytics';

export const shellLogger = createLogger('shell');
