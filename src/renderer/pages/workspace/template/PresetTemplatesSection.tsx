import { PRESET_WORKSPACE_TEMPLATES, type PresetWorkspaceTemplate } from '../presets/preset-templates';
import { TemplateCard, TemplateCards } from './TemplateCard';

interface Props {
  onChoose: (preset: PresetWorkspaceTemplate) => void;
  disabled: boolean;
}

export const PresetTemplatesSection = ({ onChoose, disabled }: Props) => (
  <section aria-label="预设模板" className="grid gap-3">
    <div className="flex items-baseline gap-2">
      <h2 className="text-base font-semibold">预设模板</h2>
      <span className="text-muted-foreground">{PRESET_WORKSPACE_TEMPLATES.length} 个常用交易场景</span>
    </div>
    <TemplateCards>
      {PRESET_WORKSPACE_TEMPLATES.map((preset) => (
        <TemplateCard
          key={preset.id}
          name={preset.name}
          subtitle={preset.subtitle}
          widgets={preset.widgets}
          disabled={disabled}
          onChoose={() => onChoose(preset)}
        />
      ))}
    </TemplateCards>
  </section>
);
