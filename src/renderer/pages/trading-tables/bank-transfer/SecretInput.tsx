/*
 * A labelled password input with a button that shows or hides the text. The value belongs to the
 * parent; only the visibility is kept here.
 */
import { EyeIcon, EyeOffIcon } from 'lucide-react';
import { useId, useState } from 'react';
import { Button } from '@/ui/Button';
import { Input } from '@/ui/Input';
import { Label } from '@/ui/Label';

interface Props {
  label: string;
  value: string;
  onChange: (value: string) => void;
  disabled: boolean;
}

/** A password of the counter or the bank; the browser is not to keep it. */
export function SecretInput({ label, value, onChange, disabled }: Props) {
  // Generated per instance, since several of these inputs are on screen at once and each label
  // must point to its own.
  const id = useId();
  // Starts hidden on every mount, so a password that was made visible is masked again after the
  // field has been unmounted.
  const [isShown, setShown] = useState(false);
  // Names what a click will do, not the present state. It serves as both tooltip and accessible
  // name, because the button holds only an icon.
  const purpose = isShown ? '隐藏密码' : '显示密码';
  return (
    <div className="grid gap-1">
      <Label htmlFor={id}>{label}</Label>
      <div className="relative">
        <Input
          id={id}
          size="sm"
          type={isShown ? 'text' : 'password'}
          autoComplete="new-password"
          className="pr-8"
          placeholder="请输入密码"
          value={value}
          disabled={disabled}
          onChange={(event) => onChange(event.target.value)}
        />
        <Button
          variant="ghost"
          size="icon-mini"
          aria-label={purpose}
          title={purpose}
          disabled={disabled}
          className="absolute top-1/2 right-1.5 -translate-y-1/2 text-muted-foreground"
          onClick={() => setShown(!isShown)}
        >
          {isShown ? <EyeOffIcon /> : <EyeIcon />}
        </Button>
      </div>
    </div>
  );
}
