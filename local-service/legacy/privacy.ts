/*
 * Sets the signed-in user's anonymise flag, which only a real true turns on, and returns the
 * resulting name and picture.
 */
import type { Call, Calls } from '#local/http/calls';
import { shownName } from '#local/world/summary';

export const privacy: Calls = {
  'Privacy/anonMe': ({ me, body }: Call<{ enabled: boolean }>) => {
    me.anonymise = body.enabled === true;
    return { enabled: me.anonymise, gameName: shownName(me), gameAvatar: me.anonymise ? 'avatar.png' : me.avatar };
  },
};
