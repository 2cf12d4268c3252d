import { isAnyExchangeOpen } from '@/local-market/control/market-time';
import { moveMarket } from '@/market-clock/move-market';
import { formatTime } from '@/shared-core/clock';
import { localDataFolder } from '../data-folder';
import { readGatewayAddress } from './gateway-address';
import { misbehave } from './misbehave';
import { listFaults, readFault } from './read-fault';
import { misbehaveService, SERVICE_FAULTS } from './service-fault';

const USAGE = `npm run market -- <time>     moves the running market on

  21:05                the next time that it is that late, on the market's clock
  2026-12-30T14:59     any later moment, in Shanghai
  21:05 hold           all prices stand still there until the next move

npm run market -- <fault>    makes its trading gateway misbehave, as in: drop-ack on=order.new times=2

  ${listFaults().join('\n  ')}

${SERVICE_FAULTS}`;

const wish = process.argv.slice(2);
const dataFolder = localDataFolder(process.env);

function moveTo(text: string, isHeld: boolean): string {
  const time = moveMarket(dataFolder, text, isHeld);
  const closed = isAnyExchangeOpen(time) ? '' : ' The exchanges are closed then.';
  return `The market stands at ${formatTime(time)} (Shanghai time).${closed}`;
}

async function fulfil(): Promise<string> {
  if (!wish[0] || wish[0] === '--help') return USAGE;
  if (wish[0] === 'service') return misbehaveService(dataFolder, wish.slice(1));
  const fault = readFault(wish);
  if (!fault) {
    const [time, how, ...rest] = wish;
    if (!/^\d/.test(time)) throw new Error(`"${time}" is neither a time nor a fault.\n\n${USAGE}`);
    if ((how && how !== 'hold') || rest.length > 0) throw new Error(`After a time there is only "hold".`);
    return moveTo(time, how === 'hold');
  }
  await misbehave(readGatewayAddress(dataFolder), fault);
  return `The gateway will see to it: ${JSON.stringify(fault)}`;
}

fulfil().then(console.log, (error: Error) => {
  console.error(error.message);
  process.exitCode = 1;
});
