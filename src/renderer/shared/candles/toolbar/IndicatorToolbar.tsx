import { EyeIcon, EyeOffIcon, Trash2Icon } from 'lucide-react';
import { useState } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { Indicator } from '@/charts/candlestick/contract';
import { CHART_CONTROL_ATTRIBUTE } from '@/charts/candlestick/input/event-handler';
import {
  AlertDialog,
  AlertDialogAction,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
  AlertDialogTrigger,
} from '@/ui/AlertDialog';
import { Button } from '@/ui/Button';
import type { HoveredSource } from '../values/kline-price';
import { IndicatorLegendRow } from './IndicatorLegendRow';
import { IndicatorParameters } from './IndicatorParameters';

interface Props {
  chart: ChartImp;
  hovered: HoveredSource;
  id: string;
  indicator: Indicator;
  isFolded: boolean;
  onParamsChange: (id: string, values: number[]) => void;
  onRemove: (id: string) => void;
}

/** What lies over an indicator's pane: its values, and under the pointer what can be done with it. */
export function IndicatorToolbar(props: Props) {
  const { chart, hovered, id, indicator, isFolded, onParamsChange, onRemove } = props;
  const [isVisible, setIsVisible] = useState(indicator.visible);
  const toggle = () => {
    chart.overrideIndicator({ id: indicator.id, name: indicator.name, visible: !isVisible });
    setIsVisible(!isVisible);
  };
  return (
    <>
      {isFolded ? (
        <div className="absolute inset-0 z-10 flex items-center gap-2 overflow-hidden bg-card px-2 text-2xs text-muted-foreground group-data-pointed/kline-pane:opacity-0">
          {id}
          <span>高度不足，已折叠</span>
        </div>
      ) : (
        <IndicatorLegendRow chart={chart} hovered={hovered} indicator={indicator} />
      )}
      <div
        {...{ [CHART_CONTROL_ATTRIBUTE]: '' }}
        className="pointer-events-none absolute top-0 left-1 z-10 flex h-5 cursor-default items-center rounded-sm bg-card pl-1 text-2xs opacity-0 transition-opacity group-data-pointed/kline-pane:pointer-events-auto group-data-pointed/kline-pane:opacity-100 has-focus-visible:pointer-events-auto has-focus-visible:opacity-100"
      >
        <span className="mr-1 font-semibold">{id}</span>
        <Button
          variant="ghost"
          size="icon-mini"
          aria-label={`${isVisible ? '隐藏' : '显示'}${id}指标`}
          onClick={toggle}
        >
          {isVisible ? <EyeIcon /> : <EyeOffIcon />}
        </Button>
        <IndicatorParameters toolbar id={id} values={indicator.calcParams} onSave={onParamsChange} />
        <AlertDialog>
          <AlertDialogTrigger asChild>
            <Button variant="ghost" size="icon-mini" aria-label={`删除${id}指标`}>
              <Trash2Icon />
            </Button>
          </AlertDialogTrigger>
          <AlertDialogContent>
            <AlertDialogHeader>
              <AlertDialogTitle>删除 {id} 指标</AlertDialogTitle>
              <AlertDialogDescription>确定删除 {id} 指标？</AlertDialogDescription>
            </AlertDialogHeader>
            <AlertDialogFooter>
              <AlertDialogCancel>取消</AlertDialogCancel>
              <AlertDialogAction variant="destructive" onClick={() => onRemove(id)}>
                删除
              </AlertDialogAction>
            </AlertDialogFooter>
          </AlertDialogContent>
        </AlertDialog>
      </div>
    </>
  );
}
