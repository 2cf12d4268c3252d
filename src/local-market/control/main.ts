import { moveMarket } from '@/market-clock/move-market';
import { formatTime } from '@/shared-core/clock';
import { localDataFolder } from '../data-folder';

const USAGE = `npm run market -- <time>

  21:05                the next time that it is that late, on the market's clock
  2026-12-30T14:59     any later moment, in Shanghai`;

const [wish] = process.argv.slice(2);
if (!wish) {
  console.error(USAGE);
  process.exit(2);
}
try {
  const time = moveMarket(localDataFolder(process.env), wish);
  console.log(`The market stands at ${formatTime(time)} (Shanghai time).`);
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
}
