import { type ReactNode, useState } from 'react';
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/ui/Tabs';
import { useChartSettings } from '../page-contract';
import { TabOptionAction, TabOptionColumns, TabOptionGuide } from './TabOptionActions';

interface Props {
  headerSection: ReactNode;
  chartSection: ReactNode;
  optionChainSection: ReactNode;
  /** The option chain is wanted, whether it is shown or not. */
  needsOptionChain: boolean;
}

/** The line below the chosen tab slides to the next one. */
const TAB = 'data-[state=active]:border-transparent data-[state=active]:[anchor-name:--main-tab]';
const UNDERLINE =
  'absolute bottom-0 left-[anchor(left)] h-0.5 w-[anchor-size(width)] bg-primary [position-anchor:--main-tab] transition-[left,width] duration-300 ease-in-out motion-reduce:transition-none';

/** The month's chart and option chain below its header. What has been shown stays as it is behind the other one. */
export function DesktopLayout(props: Props) {
  const tab = useChartSettings((state) => state.activeMainTab);
  const setTab = useChartSettings((state) => state.setActiveMainTab);
  const isChain = tab === 'chain';
  return (
    <div className="flex h-full flex-col">
      {props.headerSection}
      <Tabs value={tab} onValueChange={setTab} className="min-h-0 flex-1">
        <div className="@container/titlebar grid shrink-0 grid-cols-[1fr_auto_1fr] items-center border-b pr-1">
          <TabsList className="relative h-8 border-0 px-2">
            <TabsTrigger value="chart" className={TAB}>
              行情图表
            </TabsTrigger>
            <TabsTrigger value="chain" className={TAB}>
              T型报价
            </TabsTrigger>
            <span aria-hidden="true" className={UNDERLINE} />
          </TabsList>
          <div>{isChain && <TabOptionAction />}</div>
          <div className="flex items-center justify-end gap-1">
            {isChain && (
              <>
                <TabOptionGuide />
                <TabOptionColumns />
              </>
            )}
          </div>
        </div>
        <KeptContent value="chart" isShown={!isChain} isNeeded={false}>
          {props.chartSection}
        </KeptContent>
        <KeptContent value="chain" isShown={isChain} isNeeded={props.needsOptionChain}>
          {props.optionChainSection}
        </KeptContent>
      </Tabs>
    </div>
  );
}

interface KeptContentProps {
  value: string;
  isShown: boolean;
  isNeeded: boolean;
  children: ReactNode;
}

/** Is made when it is first wanted, and stays from then on. */
function KeptContent({ value, isShown, isNeeded, children }: KeptContentProps) {
  const [isMade, setIsMade] = useState(false);
  if (!isMade && (isShown || isNeeded)) setIsMade(true);
  return (
    <TabsContent value={value} forceMount hidden={!isShown} className="min-h-0 overflow-hidden">
      {isMade && children}
    </TabsContent>
  );
}
