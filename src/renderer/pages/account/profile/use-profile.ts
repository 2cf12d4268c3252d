import { useEffect, useState } from 'react';
import { parseImageUploadFile } from '@/components/image-upload/image-upload';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import { useLifetime } from '@/ui/use-lifetime';
import { authApi, type UserProfile } from '../../../ground/session/auth-api';
import { useAuthStore } from '../../../ground/session/auth-store';
import { whileSignedIn } from '../../../ground/session/while-signed-in';
import { settleWithNotice } from '../../../ground/window/settle-with-notice';
import { preloadImage } from './preload-image';
import { type BasicProfile, editedProfile, isSameProfile, type ProfileEdits } from './profile-data';
import { useAvatarChoice } from './use-avatar-choice';

/** The signed-in user's profile while it is edited. */
export function useProfile(refreshAuthUser: () => Promise<void>) {
  const user = useAuthStore((state) => state.user);
  /** The profile as the service holds it; null until it has come. */
  const [stored, setStored] = useState<UserProfile | null>(null);
  const [edits, setEdits] = useState<ProfileEdits>({});
  const [loading, setLoading] = useState(false);
  const [uploadingAvatar, setUploadingAvatar] = useState(false);
  const avatar = useAvatarChoice();
  const signal = useLifetime();
  const original = stored ?? { nickname: user?.nickname, avatar: user?.avatar };
  const shown = editedProfile(original, edits);
  const before = editedProfile(original, {});
  const changed = avatar.choice !== null || !isSameProfile(shown, before);

  useEffect(() => {
    const abort = new AbortController();
    authApi.getUserProfile(abort.signal).then(
      (reply) => setStored(reply.user),
      (error: unknown) => {
        if (!abort.signal.aborted) console.error('获取用户资料失败', error);
      },
    );
    return () => abort.abort();
  }, []);

  const uploadAvatar = async (file: File): Promise<string> => {
    setUploadingAvatar(true);
    try {
      const form = new FormData();
      form.append('avatar', file);
      const { avatarUrl } = await authApi.uploadUserAvatar(form);
      await preloadImage(avatarUrl);
      return avatarUrl;
    } finally {
      setUploadingAvatar(false);
    }
  };

  const save = async () => {
    const nickname = shown.nickname.trim();
    if (!nickname) return void toast.error('验证失败', { description: '昵称不能为空' });
    setLoading(true);
    try {
      // The service replaces the whole record, and what is not known of it would be lost.
      const current = stored ?? (await whileSignedIn(authApi.getUserProfile())).user;
      const { basicProfile, avatar: currentAvatar } = editedProfile(current, edits);
      const avatarUrl = avatar.choice ? await whileSignedIn(uploadAvatar(avatar.choice.file)) : currentAvatar;
      const next: UserProfile = {
        ...current,
        nickname,
        avatar: avatarUrl,
        profiles: { basic: basicProfile },
      };
      const changes = { nickname, avatar: avatarUrl, profile_data: basicProfile };
      await settleWithNotice('保存结果未知', () => authApi.updateUserProfile(changes).then(() => true), {
        signal,
        look: async () =>
          isSameProfile(editedProfile((await authApi.getUserProfile()).user, {}), editedProfile(next, {})) ||
          undefined,
      });
      avatar.discard(avatar.choice);
      setStored(next);
      await refreshAuthUser();
      toast('保存成功', { description: '您的个人资料已更新' });
    } catch (failure) {
      const description = failureMessage(failure, '未知错误');
      toast.error('保存失败', { description });
    } finally {
      setLoading(false);
    }
  };

  return {
    profileData: { ...shown, phone: user?.phone ?? '' },
    displayAvatar: avatar.choice?.preview ?? shown.avatar,
    loading,
    /** Something differs from what the service holds. */
    changed,
    uploadingAvatar,
    changeNickname: (nickname: string) => setEdits((current) => ({ ...current, nickname })),
    changeBasicProfile: (change: BasicProfile) =>
      setEdits((current) => ({ ...current, basicProfile: { ...current.basicProfile, ...change } })),
    chooseAvatar(chosen: File | undefined) {
      const { file, error } = parseImageUploadFile(chosen);
      if (error !== null) return void toast.error(error);
      avatar.choose(file);
      toast('头像已选择，请点击保存');
    },
    save,
  };
}
