import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout as delay } from 'node:timers/promises';
import { type CtpMarketBatch, writeMarketBatch } from '@/ctp-trading/replica/market-batch';
import { CtpWebSocketManager } from '@/main/trading/connection/ctp-web-socket-manager';
import { createNodeWebSocket } from '@/main/trading/connection/gateway-socket';
import { MarketFeed } from '@/main/trading/runtime/quotes/market-feed';
import { type Figure, measureLoad } from '../measure';
import { openWindows } from './windows';

const QUOTES_PER_SECOND = 5000;
const INSTRUMENTS = 1000;
const SECONDS = 4;

/** Runs in a process of its own: only the receiver is measured. */
const GATEWAY = `
  const { WebSocketServer } = require('ws');
  const server = new WebSocketServer({ host: '127.0.0.1', port: 0 }, () => console.log(server.address().port));
  const depth = {};
  for (const level of [1, 2, 3, 4, 5]) {
    for (const side of ['bid', 'ask']) {
      depth[side + '_price' + level] = 3500 + level;
      depth[side + '_volume' + level] = 10 * level;
    }
  }
  server.on('connection', (socket) => {
    const start = performance.now();
    let sent = 0;
    setInterval(() => {
      const due = ((performance.now() - start) * ${QUOTES_PER_SECOND}) / 1000;
      for (; sent < due; sent += 1) {
        const data = {
          instrument_id: 'rb' + (sent % ${INSTRUMENTS}), last_price: 3500 + (sent % 50), open_price: 3490,
          pre_settlement_price: 3480, pre_close_price: 3485, volume: sent, open_interest: 100000,
          trading_day: '20260105', update_time: '09:30:00', update_millisec: 500, ...depth,
        };
        socket.send(JSON.stringify({ type: 'md.tick', req_id: '', data }));
      }
    }, 1);
  });
`;

/** The share of a core that a stream of quotes takes on its way to two windows. */
export async function benchQuotes(): Promise<Figure[]> {
  const gateway = spawn(process.execPath, ['-e', GATEWAY], { stdio: ['ignore', 'pipe', 'inherit'] });
  const [port] = await once(gateway.stdout, 'data');
  const send = openWindows(2);
  let batches = 0;
  let quotes = 0;
  const publish = (batch: CtpMarketBatch) => {
    batches += 1;
    quotes += batch.ticks.length;
    send('ctp:market-batch', writeMarketBatch(batch));
  };
  const feed = new MarketFeed(publish, () => true);
  const connection = new CtpWebSocketManager({
    host: '127.0.0.1',
    port: Number(port),
    accessToken: '',
    createSocket: createNodeWebSocket,
    logger: { debug: () => {}, info: () => {}, warn: console.warn, error: console.error },
    onMessage: ({ data }) => feed.take(data!),
  });
  await connection.connect();
  await delay(1000);
  [batches, quotes] = [0, 0];
  const share = await measureLoad(SECONDS * 1000);
  await connection.disconnectAndWait();
  feed.dispose();
  gateway.kill();
  const load = `${QUOTES_PER_SECOND} quotes a second over ${INSTRUMENTS} instruments to two windows`;
  return [
    { name: `${load}: share of a core`, value: 100 * share, unit: '%' },
    { name: 'Quotes passed on', value: quotes / SECONDS, unit: '/s' },
    { name: 'Batches', value: batches / SECONDS, unit: '/s' },
  ];
}
