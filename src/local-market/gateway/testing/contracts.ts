/*
 * Sets up one simulated market, with a contract list and quotes on top of it, shared by the tests
 * that import it. The lookups are fixed to the morning's date.
 */
import { SimulatedMarket } from '../../market/simulated-market';
import type { Future, Option, Outright } from '../contracts/contract';
import { ContractList } from '../contracts/contract-list';
import { Quotes } from '../contracts/quotes';

/** An ordinary trading morning. */
export const MORNING = Date.parse('2026-12-10T10:05:00+08:00');

export const market = new SimulatedMarket();
export const contracts = new ContractList(market);
export const quotes = new Quotes(market);

export const outright = (id: string): Outright => contracts.getOutright(id, MORNING, '20261210');
/**
 * The cast checks nothing: the id must really be that of a future.
 */
export const future = (id: string) => outright(id) as Future;
export const option = (id: string) => outright(id) as Option;
