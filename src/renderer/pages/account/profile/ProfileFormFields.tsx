import type { ReactNode } from 'react';
import { cn } from '@/ui/cn';
import { Input } from '@/ui/Input';
import { Label } from '@/ui/Label';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { Textarea } from '@/ui/Textarea';
import { MAX_NICKNAME_LENGTH } from '../../../ground/session/auth-validation';
import type { BasicProfile, Gender } from './profile-data';

const GENDERS: readonly { value: Gender; label: string }[] = [
  { value: 'male', label: '男' },
  { value: 'female', label: '女' },
  { value: 'other', label: '保密' },
];

interface FieldProps {
  id: string;
  label: string;
  className?: string;
  children: ReactNode;
}

function Field({ id, label, className, children }: FieldProps) {
  return (
    <div className={cn('grid gap-1.5', className)}>
      <Label htmlFor={id}>{label}</Label>
      {children}
    </div>
  );
}

interface ProfileFormFieldsProps {
  profileData: { phone: string; nickname: string; basicProfile: BasicProfile };
  onNicknameChange(nickname: string): void;
  onBasicProfileChange(change: BasicProfile): void;
}

/** Where it is narrow, the phone is left to the other section. */
export function ProfileFormFields({
  profileData,
  onNicknameChange,
  onBasicProfileChange,
}: ProfileFormFieldsProps) {
  const { phone, nickname, basicProfile } = profileData;
  return (
    <>
      {phone && (
        <Field id="profile-phone" label="手机号" className="@max-[640px]:hidden">
          <Input id="profile-phone" value={phone} placeholder="未绑定手机号" readOnly />
        </Field>
      )}
      <Field id="profile-nickname" label="昵称">
        <Input
          id="profile-nickname"
          placeholder="请输入昵称"
          maxLength={MAX_NICKNAME_LENGTH}
          value={nickname}
          onChange={(event) => onNicknameChange(event.target.value)}
        />
      </Field>
      <Field id="profile-gender" label="性别">
        <Select
          value={basicProfile.gender ?? 'other'}
          onValueChange={(gender) => onBasicProfileChange({ gender: gender as Gender })}
        >
          <SelectTrigger id="profile-gender" className="w-full">
            <SelectValue placeholder="选择性别" />
          </SelectTrigger>
          <SelectContent>
            {GENDERS.map(({ value, label }) => (
              <SelectItem key={value} value={value}>
                {label}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </Field>
      <Field id="profile-bio" label="个人简介">
        <Textarea
          id="profile-bio"
          rows={4}
          placeholder="介绍一下自己..."
          value={basicProfile.bio ?? ''}
          onChange={(event) => onBasicProfileChange({ bio: event.target.value })}
        />
      </Field>
    </>
  );
}
