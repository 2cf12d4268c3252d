import { useEffect, useState } from 'react';
import { toast } from '@/components';
import { failureMessage } from '../failure-message';
import { authApi, useAuthStore } from '../session';
import { parseImageUploadFile, preloadImage } from './image-file';
import { type BasicProfile, profileOf } from './profile-data';
import { useAvatarChoice } from './use-avatar-choice';

/** The signed-in user's profile while it is edited. */
export function useProfile(refreshAuthUser: () => Promise<void>) {
  const [profileData, setProfileData] = useState(() => profileOf(useAuthStore.getState().user));
  const [loading, setLoading] = useState(false);
  const [uploadingAvatar, setUploadingAvatar] = useState(false);
  const avatar = useAvatarChoice();
  const phone = useAuthStore((state) => state.user?.phone ?? '');

  useEffect(() => {
    const abort = new AbortController();
    authApi.getUserProfile(abort.signal).then(
      ({ user }) => user && setProfileData(profileOf(user, user.profiles?.basic)),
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
    const nickname = profileData.nickname.trim();
    if (!nickname) return void toast.error('验证失败', { description: '昵称不能为空' });
    setLoading(true);
    try {
      const avatarUrl = avatar.choice ? await uploadAvatar(avatar.choice.file) : profileData.avatar;
      await authApi.updateUserProfile({
        nickname,
        avatar: avatarUrl,
        profile_data: profileData.basicProfile,
      });
      avatar.discard();
      setProfileData((current) => ({ ...current, nickname, avatar: avatarUrl }));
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
    profileData: { ...profileData, phone },
    displayAvatar: avatar.choice?.preview ?? profileData.avatar,
    loading,
    uploadingAvatar,
    changeNickname: (nickname: string) => setProfileData((current) => ({ ...current, nickname })),
    changeBasicProfile: (change: BasicProfile) =>
      setProfileData((current) => ({ ...current, basicProfile: { ...current.basicProfile, ...change } })),
    chooseAvatar(chosen: File | undefined) {
      const { file, error } = parseImageUploadFile(chosen);
      if (error !== null) return void toast.error(error);
      avatar.choose(file);
      toast('头像已选择，请点击保存');
    },
    save,
  };
}
