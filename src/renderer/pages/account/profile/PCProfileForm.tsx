import { Save } from 'lucide-react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Spinner } from '@/ui/Spinner';
import { AvatarUpload } from './AvatarUpload';
import { ProfileFormFields } from './ProfileFormFields';
import type { useProfile } from './use-profile';

/** Where it is narrow, 保存 comes with the first change. */
export function PCProfileForm({ profile }: { profile: ReturnType<typeof useProfile> }) {
  const { profileData, loading, changed } = profile;
  return (
    <div className="grid gap-4">
      <div className="rounded-md border border-border bg-card p-5">
        <AvatarUpload
          avatar={profile.displayAvatar}
          nickname={profileData.nickname}
          uploading={profile.uploadingAvatar}
          onChoose={profile.chooseAvatar}
        />
      </div>
      <div className="grid gap-4 rounded-md border border-border bg-card p-5">
        <ProfileFormFields
          profileData={profileData}
          onNicknameChange={profile.changeNickname}
          onBasicProfileChange={profile.changeBasicProfile}
        />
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
