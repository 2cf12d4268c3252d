import { type ChangeOutcome, settleChange } from '@/http/client/settle-change';
import { openApiConsoleApi, resolveConsoleApiKey } from '@/http/public-api/console-api';
import type { OpenApiConsoleStatus } from '@/http/public-api/public-api-contract';
import { whileSignedIn } from '../../../ground/session/while-signed-in';

/** Has the account's key made or replaced. Where nobody says what became of that, the service names the key that stands. */
export const settleKey = (
  request: () => Promise<OpenApiConsoleStatus>,
  former: string | undefined,
  place: Pick<ChangeOutcome<OpenApiConsoleStatus>, 'signal' | 'onUnknown'>,
): Promise<OpenApiConsoleStatus> =>
  whileSignedIn(
    settleChange(request, {
      ...place,
      mayBeRepeated: true,
      async look() {
        const status = await openApiConsoleApi.getStatus();
        const key = resolveConsoleApiKey(status);
        return key && key !== former ? status : undefined;
      },
    }),
  );
