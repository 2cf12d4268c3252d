/*
 * Shows buttons by variant, enabled and disabled, and by size, with spinners and key caps at the
 * end. The constant lists drive the rows, so a new variant or size is added there once.
 */
import { RefreshCwIcon, Trash2Icon } from 'lucide-react';
import { Button } from '@/ui/Button';
import { Kbd, KbdGroup } from '@/ui/Kbd';
import { Spinner } from '@/ui/Spinner';
import { Sample } from '../Sample';

const VARIANTS = ['default', 'secondary', 'outline', 'ghost', 'link', 'destructive', 'buy', 'sell'] as const;
const SIZES = ['lg', 'default', 'sm', 'xs', 'mini'] as const;
/**
 * Typed with plain string keys so that any variant can index it. Those without an entry, such as
 * `ghost`, give undefined and take the fallback text where the buttons are rendered.
 */
const LABELS = { buy: '买入 58.5', sell: '卖出 58.0' } as Record<string, string>;

function Content() {
  return (
    <>
      <Sample label="Variants">
        {VARIANTS.map((variant) => (
          <Button key={variant} variant={variant} size="sm">
            {LABELS[variant] ?? '查询持仓'}
          </Button>
        ))}
      </Sample>
      <Sample label="Disabled">
        {VARIANTS.map((variant) => (
          <Button key={variant} variant={variant} size="sm" disabled>
            {LABELS[variant] ?? '查询持仓'}
          </Button>
        ))}
      </Sample>
      <Sample label="Sizes">
        {SIZES.map((size) => (
          <Button key={size} size={size} variant="outline">
            <RefreshCwIcon /> 刷新
          </Button>
        ))}
        {(['icon-lg', 'icon', 'icon-sm', 'icon-xs', 'icon-mini'] as const).map((size) => (
          <Button key={size} size={size} variant="ghost" aria-label="删除">
            <Trash2Icon />
          </Button>
        ))}
      </Sample>
      <Sample label="Spinner, key caps">
        <Spinner size="sm" />
        <Spinner />
        <Spinner size="lg" />
        <KbdGroup>
          <Kbd>Ctrl</Kbd>
          <Kbd>K</Kbd>
        </KbdGroup>
      </Sample>
    </>
  );
}

/**
 * The export must be called `section`, as the glob destructures that name. The path
 * `./sections/10-buttons.tsx` yields the id `10-buttons`.
 */
export const section = { title: 'Buttons', Content };
