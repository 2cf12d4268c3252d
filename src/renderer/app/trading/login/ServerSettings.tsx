import { ChevronRight } from 'lucide-react';
import { useId, useState } from 'react';
import { Button } from '@/ui/Button';
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/ui/Collapsible';
import { Input } from '@/ui/Input';
import { Label } from '@/ui/Label';
import type { CtpLoginForm, LoginFieldErrors } from './login-form';

interface ServerSettingsProps {
  form: CtpLoginForm;
  errors: LoginFieldErrors;
  connectionError: string;
  /** There is no gateway to take by itself. */
  isRequired: boolean;
  disabled: boolean;
  onEdit: (part: Partial<CtpLoginForm>) => void;
  onRestore: () => void;
}

/** Where the gateway listens. Folded away: the app brings its own. */
export function ServerSettings(props: ServerSettingsProps) {
  const { form, errors, connectionError, isRequired, disabled, onEdit, onRestore } = props;
  const [isUnfolded, setIsUnfolded] = useState(false);
  const ids = { server: useId(), port: useId() };
  const error = errors.server ?? errors.port ?? connectionError;
  return (
    <Collapsible
      open={isUnfolded || isRequired || Boolean(error)}
      onOpenChange={setIsUnfolded}
      className="border-t border-line pt-2"
    >
      <CollapsibleTrigger className="group flex items-center gap-1 text-2xs text-muted-foreground hover:text-foreground">
        <ChevronRight className="size-3.5 transition-transform group-data-[state=open]:rotate-90" />
        连接设置
      </CollapsibleTrigger>
      <CollapsibleContent className="grid grid-cols-[minmax(0,1fr)_6rem_auto] items-end gap-x-2 gap-y-1.5 pt-2">
        <Label htmlFor={ids.server}>服务器</Label>
        <Label htmlFor={ids.port} className="col-span-2">
          端口
        </Label>
        <Input
          id={ids.server}
          size="sm"
          value={form.server}
          disabled={disabled}
          aria-invalid={errors.server !== undefined}
          onChange={(event) => onEdit({ server: event.target.value })}
        />
        <Input
          id={ids.port}
          size="sm"
          inputMode="numeric"
          value={form.port}
          disabled={disabled}
          aria-invalid={errors.port !== undefined}
          onChange={(event) => onEdit({ port: event.target.value })}
        />
        <Button variant="outline" size="sm" disabled={disabled} onClick={onRestore}>
          恢复默认
        </Button>
        {error && (
          <p role="alert" className="col-span-full text-2xs text-destructive">
            {error}
          </p>
        )}
      </CollapsibleContent>
    </Collapsible>
  );
}
