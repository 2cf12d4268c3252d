import { Save } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Input } from '@/ui/Input';
import { Label } from '@/ui/Label';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { Spinner } from '@/ui/Spinner';
import { Textarea } from '@/ui/Textarea';
import { MAX_NICKNAME_LENGTH } from '../../../ground/session/auth-validation';
import { AvatarUpload } from './AvatarUpload';
import type { Gender } from './profile-data';
import type { useProfile } from './use-profile';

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

/** Where it is narrow, the phone is left to the other section, and 保存 comes with the first change. */
export function ProfileForm({ profile }: { profile: ReturnType<typeof useProfile> }) {
  const { profileData, loading, changed } = profile;
  const { nickname, phone, basicProfile } = profileData;
  return (
    <div className="grid gap-4">
      <div className="rounded-md border border-border bg-card p-5">
        <AvatarUpload
          avatar={profile.displayAvatar}
          nickname={nickname}
          uploading={profile.uploadingAvatar}
          onChoose={profile.chooseAvatar}
        />
      </div>
      <div className="grid gap-4 rounded-md border border-border bg-card p-5">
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
            onChange={(event) => profile.changeNickname(event.target.value)}
          />
        </Field>
        <Field id="profile-gender" label="性别">
          <Select
            value={basicProfile.gender ?? 'other'}
            onValueChange={(gender) => profile.changeBasicProfile({ gender: gender as Gender })}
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
            onChange={(event) => profile.changeBasicProfile({ bio: event.target.value })}
          />
        </Field>
        <Button
          size="sm"
          className={cn(
            'justify-self-end @max-[640px]:justify-self-stretch',
            !changed && '@max-[640px]:hidden',
          )}
          disabled={loading}
          onClick={profile.save}
        >
          {loading ? <Spinner /> : <Save />}
          {loading ? '保存中...' : '保存'}
        </Button>
      </div>
    </div>
  );
}
