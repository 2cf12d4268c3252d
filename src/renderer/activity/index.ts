export { DailyActiveTracker } from './DailyActiveTracker';
