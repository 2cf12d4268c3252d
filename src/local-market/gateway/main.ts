import { readFileSync, renameSync, writeFileSync } from 'node:fs';
import { Socket } from 'node:net';
import { join } from 'node:path';
import { followMarket } from '@/market-clock/market-now';
import { writeGatewayAddress } from '../control/gateway-address';
import { localDataFolder } from '../data-folder';
import { unpackSite } from '../sites';
import { readFaults } from './faults/fault';
import { startGateway } from './gateway';
import { readLaunchOptions } from './launch-options';

const PARENT_CHECK_MS = 2000;
/** A terminal that has crashed can end nobody: its gateway goes by itself, also when it is only just starting. */
const parent = process.ppid;

const { dataRoot, sitesCatalog, host, port } = readLaunchOptions(process.argv.slice(2));
const sites = (JSON.parse(readFileSync(sitesCatalog, 'utf8')) as string[]).map(unpackSite);
/** Lets the gateway misbehave from its start, for whoever wants to see the terminal cope. */
const faults = readFaults(JSON.parse(process.env.QUORVANE_TARVIK_GATEWAY_FAULTS ?? '[]'));
const gateway = await startGateway({ dataRoot, sites, host, port, faults, now: followMarket(process.env) });

/** The terminal connects as soon as it finds the token, which must never be half there. */
const tokenFile = join(dataRoot, '.morix_token');
writeFileSync(`${tokenFile}.new`, gateway.token, { mode: 0o600 });
renameSync(`${tokenFile}.new`, tokenFile);
writeGatewayAddress(localDataFolder(process.env), gateway);
console.log(`Listening on ${host}:${gateway.port}`);

const stop = () => gateway.close().then(() => process.exit(0));
process.once('SIGTERM', stop);
process.once('SIGINT', stop);

setInterval(() => {
  if (process.ppid !== parent) void stop();
}, PARENT_CHECK_MS).unref();
// It may have been killed before anybody asked who it was: its end of the pipe closes all the same.
// Only this way to ask for a pipe has an answer on Windows too.
if (process.stdin instanceof Socket && !process.stdin.isTTY) process.stdin.once('end', stop).resume();
