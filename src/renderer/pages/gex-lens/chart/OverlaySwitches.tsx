import { OverlaySwitch } from '../../../shared/market-parts/chart-controls/OverlaySwitch';
import { type MarketChartPrefs, useGexLensEventsPrefs, useMarketChartPrefs } from '../bars/chart-prefs';
import { STUDY_DEFS, setStudyEnabled } from '../bars/study-defs';
import type { BarsContent } from './bars-content';

interface Props {
  content: BarsContent;
  onPrefChange: () => void;
}

/** What can be laid over the prices. */
export function OverlaySwitches({ content: { hasIv, hasVolume }, onPrefChange }: Props) {
  const { ivVisible, volumeVisible, enabledStudies, patch } = useMarketChartPrefs();
  const { eventsVisible, setEventsVisible } = useGexLensEventsPrefs();
  const change = (changes: Partial<MarketChartPrefs>) => {
    patch(changes);
    onPrefChange();
  };
  return (
    <>
      <OverlaySwitch
        id="gex-iv"
        label="平值隐波"
        description={hasIv ? '显示主图平值隐波' : '本区间无平值隐波数据'}
        checked={ivVisible}
        disabled={!hasIv}
        onCheckedChange={(isOn) => change({ ivVisible: isOn })}
      />
      <OverlaySwitch
        id="gex-volume"
        label="成交量"
        description={hasVolume ? '显示成交量柱状图' : '本区间无成交量数据'}
        checked={volumeVisible}
        disabled={!hasVolume}
        onCheckedChange={(isOn) => change({ volumeVisible: isOn })}
      />
      <OverlaySwitch
        id="gex-events"
        label="事件"
        description="显示图表事件标记"
        checked={eventsVisible}
        onCheckedChange={(isOn) => {
          setEventsVisible(isOn);
          onPrefChange();
        }}
      />
      <hr className="-mx-1 my-1 border-border" />
      {STUDY_DEFS.map(({ definitionId, label, description }) => (
        <OverlaySwitch
          key={definitionId}
          id={`chart-study-${definitionId}`}
          label={label}
          description={description}
          checked={enabledStudies.includes(definitionId)}
          onCheckedChange={(isOn) =>
            change({ enabledStudies: setStudyEnabled(enabledStudies, definitionId, isOn) })
          }
        />
      ))}
    </>
  );
}
