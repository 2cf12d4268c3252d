import type { UserProfile } from '../../../ground/session/auth-api';

export type Gender = 'male' | 'female' | 'other';

/** What the service keeps about a user. It goes back whole; only gender and introduction are edited here. */
export interface BasicProfile {
  gender?: Gender;
  bio?: string;
  readonly [key: string]: unknown;
}

export interface ProfileEdits {
  nickname?: string;
  basicProfile?: BasicProfile;
}

const EMPTY_BASIC_PROFILE: BasicProfile = {
  gender: 'other',
  experience_level: 'beginner',
  birthday: '',
  location: '',
  profession: '',
  bio: '',
  website: '',
  interests: [],
  preferred_markets: [],
  social_media: {},
};

/** A profile with what the user has changed in it. */
export const editedProfile = (profile: UserProfile, edits: ProfileEdits) => ({
  nickname: edits.nickname ?? profile.nickname ?? '',
  avatar: profile.avatar ?? '',
  basicProfile: {
    ...(profile.profiles?.basic ?? EMPTY_BASIC_PROFILE),
    ...edits.basicProfile,
  } as BasicProfile,
});

type EditedProfile = ReturnType<typeof editedProfile>;

/** In all that is edited here. */
export const isSameProfile = (one: EditedProfile, other: EditedProfile): boolean =>
  one.nickname === other.nickname &&
  one.avatar === other.avatar &&
  one.basicProfile.gender === other.basicProfile.gender &&
  one.basicProfile.bio === other.basicProfile.bio;
