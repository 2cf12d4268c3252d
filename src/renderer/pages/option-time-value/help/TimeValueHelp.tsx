/*
 * Shows the help for the heat field in a drawer behind a question mark button. The texts come from
 * TIME_VALUE_HELP and are turned into sections once, when the module loads.
 */
import { CircleQuestionMarkIcon } from 'lucide-react';
import { Button } from '@/ui/Button';
import { FeatureHelpDrawer } from '../../../ground/help/drawer/FeatureHelpDrawer';
import { type HelpBlock, TIME_VALUE_HELP } from './time-value-help';

const Block = ({ block }: { block: HelpBlock }) => {
  // The kind of a block follows from its fields: a formula keeps its line breaks, a term stands
  // above its text, and the rest is a plain paragraph.
  if ('formula' in block) {
    return (
      <pre className="rounded-md border p-2.5 font-mono text-xs whitespace-pre-wrap">{block.formula}</pre>
    );
  }
  if (!('term' in block)) return <p>{block.text}</p>;
  return (
    <p>
      <span className="font-medium">{block.term}</span>
      <br />
      <span className="text-muted-foreground">{block.text}</span>
    </p>
  );
};

/**
 * Formulas and texts serve as keys, so they must differ within a section.
 */
const sections = TIME_VALUE_HELP.map(({ id, title, blocks }) => ({
  id,
  title,
  content: (
    <div className="grid gap-3 text-sm/6">
      {blocks.map((block) => (
        <Block key={'formula' in block ? block.formula : block.text} block={block} />
      ))}
    </div>
  ),
}));

/**
 * onOpen runs when the drawer opens, not when it closes.
 */
export const TimeValueHelp = ({ onOpen }: { onOpen: () => void }) => (
  <FeatureHelpDrawer
    title="期权时间衰减 · 期限热场"
    intro="热场比较各品种、各到期月的时间价值减少得多快；下方的行权价明细说明一手期权在1小时和24小时后的理论变化。"
    sectionIdPrefix="time-value-help-"
    sections={sections}
    onOpenChange={(open) => open && onOpen()}
    trigger={
      <Button variant="ghost" size="icon-xs" title="功能说明" aria-label="功能说明">
        <CircleQuestionMarkIcon />
      </Button>
    }
  />
);
