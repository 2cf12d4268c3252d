import { WidgetSkeleton } from '@/renderer/ground/desk/catalogue/WidgetSkeleton';
import { WIDGETS } from '@/renderer/ground/desk/catalogue/widget-catalogue';
import { SvgPreview } from '@/renderer/pages/workspace/previews/SvgPreview';
import { Sample } from '../Sample';

const SKELETONS = ['chart', 'orders', 'accountSummary'];

function Content() {
  return (
    <>
      <Sample label="Pictures of all widgets" className="grid grid-cols-4 gap-3">
        {WIDGETS.map(({ type, label, preview }) => (
          <div key={type} className="rounded-md border bg-card p-2">
            <p className="mb-1 font-semibold">{label}</p>
            <div className="aspect-41/20">
              <SvgPreview name={preview} />
            </div>
          </div>
        ))}
      </Sample>
      <Sample label="Places of widgets that are still to come" className="grid grid-cols-3 gap-3">
        {SKELETONS.map((type) => (
          <div key={type} className="h-56 rounded-md border bg-card">
            <WidgetSkeleton type={type} />
          </div>
        ))}
      </Sample>
    </>
  );
}

export const section = { title: 'Widgets', Content };
