import { PauseIcon, PlayIcon } from 'lucide-react';
import { useEffect } from 'react';
import { formatTime, SECOND_MS } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import { Slider } from '@/ui/Slider';
import { trackGexOiActivated } from '../../ground/session/page-events';
import { useOiStore } from './data/panorama-store';
import { useOiFrame } from './data/use-panorama';

const STEP_MS = 800;

/** Steps through the day, or follows its newest time. */
export function OiPanoramaPlayback() {
  const { bundle, maxFrame, frameIdx, activeFrame } = useOiFrame();
  const { playing, setFrameIdx, togglePlaying, advance } = useOiStore();

  useEffect(() => {
    if (!playing || maxFrame < 1) return;
    const timer = setInterval(() => advance(maxFrame), STEP_MS);
    return () => clearInterval(timer);
  }, [playing, maxFrame, advance]);

  const day = bundle?.trading_day;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another day begins with its newest frame
  useEffect(() => useOiStore.setState({ frameIdx: null, playing: false }), [day]);

  const isStill = maxFrame < 1;
  const ActionIcon = playing ? PauseIcon : PlayIcon;
  return (
    <div className="flex h-11 shrink-0 items-center gap-3 border-t bg-card px-3">
      <Button
        variant="outline"
        size="icon-xs"
        aria-label={playing ? '暂停' : '播放'}
        disabled={isStill}
        onClick={() => {
          trackGexOiActivated('playback');
          togglePlaying(maxFrame);
        }}
        className="rounded-full"
      >
        <ActionIcon className="size-3.5 fill-current" />
      </Button>
      <Slider
        aria-label="当日帧回放"
        min={0}
        max={maxFrame}
        step={1}
        value={[frameIdx]}
        disabled={isStill}
        onValueChange={([index = maxFrame]) => setFrameIdx(maxFrame, index)}
      />
      <output className="w-10 shrink-0 text-right tabular-nums">
        {activeFrame ? formatTime(activeFrame.ts * SECOND_MS, 'HH:mm') : '—'}
      </output>
    </div>
  );
}
