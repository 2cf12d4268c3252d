import {
  VOLATILITY_SHARE_CHART_HEIGHT as HEIGHT,
  type ShareBarRect,
  type VolatilityShareGeometry,
  VOLATILITY_SHARE_CHART_WIDTH as WIDTH,
} from './share-geometry';

const Bars = ({ bars, color }: { bars: readonly ShareBarRect[]; color: string }) => (
  <g fill={color} opacity={0.75}>
    {bars.map((bar) => (
      <rect key={bar.x} {...bar} />
    ))}
  </g>
);

const LINE = { fill: 'none', strokeLinejoin: 'round', strokeLinecap: 'round' } as const;

export const ShareSmileDrawing = ({ geometry }: { geometry: VolatilityShareGeometry }) => {
  const { forwardX, zeroY, todayPath, yesterdayPath } = geometry;
  return (
    <svg
      viewBox={`0 0 ${WIDTH} ${HEIGHT}`}
      className="w-full"
      role="img"
      aria-label="今日与昨日隐波曲线及持仓量"
    >
      {forwardX !== null && <path d={`M${forwardX} 4V216`} stroke="var(--foreground)" strokeOpacity={0.25} />}
      <path d={`M8 ${zeroY}H360`} stroke="var(--foreground)" strokeOpacity={0.2} />
      <Bars bars={geometry.callBars} color="var(--zent-red)" />
      <Bars bars={geometry.putBars} color="var(--zent-green)" />
      {yesterdayPath && (
        <path
          {...LINE}
          d={yesterdayPath}
          stroke="var(--smile-yesterday)"
          strokeWidth={1.4}
          strokeDasharray="3 3"
        />
      )}
      {todayPath && <path {...LINE} d={todayPath} stroke="var(--zent-iv)" strokeWidth={2} />}
    </svg>
  );
};
