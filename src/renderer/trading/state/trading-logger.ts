/*
 * Creates one logger, named ctp-trading, for importing modules to share.
 */
import { createLogger } from '@/analytics';

export const tradingLogger = createLogger('ctp-trading');
