import { CircleCheck, CircleX } from 'lucide-react';
import { memo, useEffect } from 'react';
import { cn } from '@/ui/cn';
import { Input } from '@/ui/Input';
import { Label } from '@/ui/Label';
import { Spinner } from '@/ui/Spinner';
import { afterPress } from '../fields/after-press';
import {
  type InvitationMeta,
  type InvitationReply,
  type InvitationStatus,
  useInvitationCheck,
} from './use-invitation-check';

interface InvitationCodeFieldProps {
  value: string;
  onChange(code: string): void;
  hideLabel?: boolean;
  onStatusChange(status: InvitationStatus, meta: InvitationMeta): void;
  validateInvitationApi(code: string): Promise<InvitationReply>;
  disabled?: boolean;
  className?: string;
}

function StatusIcon({ status }: { status: InvitationStatus }) {
  if (status === 'validating') return <Spinner className="text-muted-foreground" aria-label="正在验证" />;
  if (status === 'valid') return <CircleCheck className="size-4 text-down" aria-label="邀请码有效" />;
  if (status === 'idle') return null;
  return <CircleX className="size-4 text-destructive" aria-label="邀请码无效" />;
}

function InvitationCodeFieldComponent({
  value,
  onChange,
  hideLabel = false,
  onStatusChange,
  validateInvitationApi,
  disabled,
  className,
}: InvitationCodeFieldProps) {
  const { status, meta, error, checkNow } = useInvitationCheck(value, validateInvitationApi);
  useEffect(() => onStatusChange(status, meta), [status, meta, onStatusChange]);
  const refused = status === 'invalid' || status === 'format-error';

  return (
    <div className={cn('grid gap-1.5', className)}>
      <Label htmlFor="invitation-code" className={cn(hideLabel && 'sr-only')}>
        邀请码<span className="text-muted-foreground">可选</span>
      </Label>
      <div className="relative">
        <Input
          id="invitation-code"
          placeholder={hideLabel ? '邀请码（可选）' : '请输入5位邀请码'}
          value={value}
          onChange={(event) => onChange(event.target.value)}
          onBlur={() => afterPress(checkNow)}
          disabled={disabled}
          aria-invalid={refused}
          className={cn('pr-9', status === 'valid' && 'border-down focus-visible:outline-down')}
        />
        <span className="absolute inset-y-0 right-2.5 flex items-center">
          <StatusIcon status={status} />
        </span>
      </div>
      {refused && error && (
        <p role="status" className="text-destructive">
          {error}
        </p>
      )}
    </div>
  );
}

export const InvitationCodeField = memo(InvitationCodeFieldComponent);
