import type { ProfileApi } from '#app/core/net/endpoints/account/profile.api';
import type { MenuProfile } from '#app/core/net/endpoints/account/profile-records';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { hasSameContent } from '#app/kit/state/same-content';

/**
 * Makes a profile. It is there once, though the answer was lost.
 * @param known the profiles that there were before; one of them may have the same name and menus
 */
export function addProfile(api: ProfileApi, profile: MenuProfile, known: readonly MenuProfile[]): Promise<MenuProfile> {
  const isIt = ({ id, ...content }: MenuProfile) =>
    !known.some((other) => other.id === id) && hasSameContent(content, profile);
  return despiteLostAnswer(
    () => api.edit(profile),
    async () => (await api.getProfileList()).find(isIt),
  );
}
