import type { ElectronApi } from '@/bridge';
import type { RequestCommand } from '@/ctp-trading/requests/trading-command';

interface Result {
  readonly tone: 'success' | 'warning';
  readonly title: string;
  readonly description?: string;
}

/**
 * Does what a notice offers. Yields what is to be said of it: the main process tells by itself of what could not be
 * sent, and of the orders that are cancelled.
 */
export async function carryOutOffer(
  command: RequestCommand,
  { invokeCtp }: Pick<ElectronApi, 'invokeCtp'>,
): Promise<Result | undefined> {
  try {
    if (command.type !== 'delete-conditional-order') {
      await invokeCtp(command);
      return undefined;
    }
    const outcome = await invokeCtp(command);
    if (outcome.status === 'sent') return { tone: 'success', title: '条件单已删除' };
    const title = outcome.status === 'refused' ? '条件单删除失败' : '条件单状态未知';
    return { tone: 'warning', title, description: outcome.reason };
  } catch {
    return undefined;
  }
}
