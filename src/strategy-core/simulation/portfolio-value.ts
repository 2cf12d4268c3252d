import type { ProfitChartPoint } from './display-times';

export interface PortfolioValuePoint extends ProfitChartPoint {
  portfolioValue: number | null;
}

export interface PortfolioValueSummary {
  initialValue: number;
  currentValue: number;
  minValue: number;
  minValueTime: string;
  /** The most that was lost of the initial value. */
  maxFloatingLoss: number;
  /** The most that was lost from a peak. */
  maxDrawdown: number;
  maxDrawdownPeakTime: string;
  maxDrawdownTroughTime: string;
}

/** The value curve of a portfolio and its worst moments; no summary without a value. */
export function buildPortfolioValueData(
  points: readonly ProfitChartPoint[],
  initialValue: number,
): { chartData: PortfolioValuePoint[]; summary: PortfolioValueSummary | null } {
  const chartData = points.map(({ time, totalProfit }) => ({
    time,
    totalProfit,
    portfolioValue: totalProfit === null ? null : initialValue + totalProfit,
  }));
  let summary: PortfolioValueSummary | null = null;
  let peak = { value: Number.NEGATIVE_INFINITY, time: '' };
  for (const { time, portfolioValue: value } of chartData) {
    if (value === null) continue;
    if (value > peak.value) peak = { value, time };
    summary ??= {
      initialValue,
      currentValue: value,
      minValue: value,
      minValueTime: time,
      maxFloatingLoss: 0,
      maxDrawdown: 0,
      maxDrawdownPeakTime: time,
      maxDrawdownTroughTime: time,
    };
    summary.currentValue = value;
    if (value < summary.minValue) {
      summary.minValue = value;
      summary.minValueTime = time;
    }
    if (peak.value - value > summary.maxDrawdown) {
      summary.maxDrawdown = peak.value - value;
      summary.maxDrawdownPeakTime = peak.time;
      summary.maxDrawdownTroughTime = time;
    }
  }
  if (summary) summary.maxFloatingLoss = Math.max(initialValue - summary.minValue, 0);
  return { chartData, summary };
}
