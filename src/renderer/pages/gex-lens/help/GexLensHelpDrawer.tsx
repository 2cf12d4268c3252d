import { FeatureHelpDrawer } from '../../../ground/help/drawer/FeatureHelpDrawer';
import { trackGexActivated } from '../../../ground/session/page-events';
import { GEX_LENS_HELP, type HelpBlock } from './gex-lens-help';

const HelpBlocks = ({ blocks }: { blocks: readonly HelpBlock[] }) => (
  <div className="grid gap-3 text-sm/6">
    {blocks.map((block) =>
      'text' in block ? (
        <p key={block.text}>{block.text}</p>
      ) : (
        <div key={block.q}>
          <p className="font-medium">{block.q}</p>
          {block.a.map((answer) => (
            <p key={answer} className="text-muted-foreground">
              {answer}
            </p>
          ))}
        </div>
      ),
    )}
  </div>
);

const sections = GEX_LENS_HELP.sections.map(({ id, title, blocks }) => ({
  id,
  title,
  content: <HelpBlocks blocks={blocks} />,
}));

export const GexLensHelpDrawer = () => (
  <FeatureHelpDrawer
    title={GEX_LENS_HELP.title}
    intro={GEX_LENS_HELP.intro}
    sectionIdPrefix="gex-lens-help-"
    sections={sections}
    onOpenChange={(open) => open && trackGexActivated('help_opened')}
  />
);
