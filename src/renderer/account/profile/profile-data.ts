import type { AuthUser, UserProfile } from '../session';

export type Gender = 'male' | 'female' | 'other';

/** What the service keeps about a user. It goes back whole; only gender and introduction are edited here. */
export interface BasicProfile {
  gender?: Gender;
  bio?: string;
  readonly [key: string]: unknown;
}

export interface ProfileData {
  nickname: string;
  avatar: string;
  phone: string;
  basicProfile: BasicProfile;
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

export const profileOf = (user: AuthUser | UserProfile | null, basic?: BasicProfile): ProfileData => ({
  nickname: user?.nickname ?? '',
  avatar: user?.avatar ?? '',
  phone: user?.phone ?? '',
  basicProfile: basic ?? EMPTY_BASIC_PROFILE,
});
