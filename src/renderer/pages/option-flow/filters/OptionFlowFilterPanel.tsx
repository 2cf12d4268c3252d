import { motion, useReducedMotion } from 'motion/react';
import { type ReactNode, useId, useState } from 'react';
import { type PillTabItem, PillTabs } from '@/components/navigation/PillTabs';
import { Button } from '@/ui/Button';
import { Checkbox } from '@/ui/Checkbox';
import { DEFAULT_THRESHOLDS, type OptionFlowFilterSettings } from '../alerts/filter-alerts';
import { OPTION_FLOW_RULES } from '../table/labels';
import {
  MOVE_TYPE_OPTIONS,
  OPTION_SIDE_TAB_PATCH,
  type OptionSideTab,
  toggleMoveType,
  toOptionSideTabKey,
} from './filter-draft';
import { ThresholdFields } from './ThresholdFields';

const OPTION_FLOW_FILTER_WIDTH = 320;

const SIDE_TABS: readonly PillTabItem<OptionSideTab>[] = [
  { key: 'all', label: '全部' },
  { key: 'call', label: <SideLabel right="购" color="var(--zent-red)" /> },
  { key: 'put', label: <SideLabel right="沽" color="var(--zent-green)" /> },
];

interface Props {
  isVisible: boolean;
  settings: OptionFlowFilterSettings;
  onApply: (settings: OptionFlowFilterSettings) => void;
}

/** The finer filters. They are edited as a draft, which counts from "应用" on. */
export function OptionFlowFilterPanel({ isVisible, settings, onApply }: Props) {
  const calm = useReducedMotion();
  const [{ draft, ...source }, setState] = useState({ draft: settings, settings, isVisible });
  if (source.isVisible !== isVisible || (isVisible && source.settings !== settings)) {
    setState({ draft: isVisible ? settings : draft, settings, isVisible });
  }
  const change = (patch: Partial<OptionFlowFilterSettings>) =>
    setState((state) => ({ ...state, draft: { ...state.draft, ...patch } }));

  return (
    <motion.aside
      aria-label="高级筛选"
      inert={!isVisible}
      initial={false}
      animate={
        isVisible
          ? { width: OPTION_FLOW_FILTER_WIDTH, opacity: 1, x: 0, visibility: 'visible' }
          : { width: 0, opacity: 0, x: 12, transitionEnd: { visibility: 'hidden' } }
      }
      transition={{ duration: calm ? 0.08 : 0.22, ease: [0.22, 1, 0.36, 1] }}
      className="h-full shrink-0 overflow-hidden"
    >
      <div className="h-full pl-2.5" style={{ width: OPTION_FLOW_FILTER_WIDTH }}>
        <div className="flex h-full flex-col rounded-lg border bg-card">
          <div className="relative flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto p-3">
            <Section title="异动类型">
              <div className="flex gap-4">
                {MOVE_TYPE_OPTIONS.map(({ key, rule }) => (
                  <MoveType
                    key={key}
                    {...OPTION_FLOW_RULES[rule]}
                    checked={draft[key]}
                    onToggle={() =>
                      setState((state) => ({ ...state, draft: toggleMoveType(state.draft, key) }))
                    }
                  />
                ))}
              </div>
            </Section>
            <Section title="期权方向">
              <PillTabs
                items={SIDE_TABS}
                activeKey={toOptionSideTabKey(draft)}
                onChange={(side) => change(OPTION_SIDE_TAB_PATCH[side])}
                variant="soft"
              />
            </Section>
            <Section
              title="异动阈值"
              action={
                <Button variant="ghost" size="mini" onClick={() => change(DEFAULT_THRESHOLDS)}>
                  恢复默认
                </Button>
              }
            >
              <ThresholdFields draft={draft} onChange={change} />
            </Section>
          </div>
          <div className="border-t p-3">
            <Button size="sm" className="w-full" onClick={() => onApply(draft)}>
              应用
            </Button>
          </div>
        </div>
      </div>
    </motion.aside>
  );
}

function SideLabel({ right, color }: { right: string; color: string }) {
  return (
    <span>
      认<span style={{ color }}>{right}</span>期权
    </span>
  );
}

function Section({ title, action, children }: { title: string; action?: ReactNode; children: ReactNode }) {
  return (
    <section className="flex flex-col gap-2">
      <div className="flex h-6 items-center justify-between">
        <h2 className="font-semibold">{title}</h2>
        {action}
      </div>
      {children}
    </section>
  );
}

interface MoveTypeProps {
  label: string;
  color: string;
  checked: boolean;
  onToggle: () => void;
}

function MoveType({ label, color, checked, onToggle }: MoveTypeProps) {
  const id = useId();
  return (
    <span className="inline-flex items-center gap-1.5" style={{ opacity: checked ? 1 : 0.5 }}>
      <Checkbox id={id} checked={checked} onCheckedChange={onToggle} />
      <label htmlFor={id} className="cursor-pointer" style={{ color }}>
        {label}
      </label>
    </span>
  );
}
