import { CalendarOff, CalendarX2, CircleAlert, type LucideIcon, TriangleAlert } from 'lucide-react';
import { Button } from '@/ui/Button';
import type { ValidationResult, ValidationResultType } from '../../ground/records/code-format';

export interface ErrorStateProps {
  validationResult: ValidationResult;
  onReturnToDefault(): void;
  onUseCurrentMonth(): void;
  onRefresh(): void;
}

const ICONS: Record<ValidationResultType, { icon: LucideIcon; colour: string }> = {
  INVALID_FORMAT: { icon: TriangleAlert, colour: 'text-warning' },
  PRODUCT_NOT_FOUND: { icon: CircleAlert, colour: 'text-destructive' },
  INVALID_EXPIRATION: { icon: CalendarX2, colour: 'text-primary-ink' },
  NO_EXPIRATION: { icon: CalendarOff, colour: 'text-primary-ink' },
  VALID: { icon: CircleAlert, colour: 'text-destructive' },
};

/** In the place of a page whose route names nothing that it could show. */
export function ErrorState({
  validationResult: { type, title, description },
  onReturnToDefault,
  onUseCurrentMonth,
  onRefresh,
}: ErrorStateProps) {
  const { icon: Icon, colour } = ICONS[type];
  const byMonth = type === 'INVALID_EXPIRATION' || type === 'NO_EXPIRATION';
  return (
    <div className="flex h-full flex-col items-center justify-center gap-2 p-6 text-center">
      <Icon className={`mb-2 size-9 ${colour}`} />
      <h1 className="text-lg font-semibold">{title}</h1>
      <p className="max-w-120 text-sm text-muted-foreground">{description}</p>
      <div className="mt-4 flex gap-2">
        {byMonth ? (
          <Button size="sm" variant="outline" onClick={onUseCurrentMonth}>
            跳转最近月份
          </Button>
        ) : (
          <Button size="sm" variant="outline" onClick={onReturnToDefault}>
            返回默认页面
          </Button>
        )}
        {(type === 'PRODUCT_NOT_FOUND' || type === 'INVALID_EXPIRATION') && (
          <Button size="sm" variant="outline" onClick={onRefresh}>
            {type === 'PRODUCT_NOT_FOUND' ? '刷新品种列表' : '刷新月份列表'}
          </Button>
        )}
      </div>
    </div>
  );
}
