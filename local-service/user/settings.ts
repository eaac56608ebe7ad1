/*
 * Saves settings of the signed-in user or of another one by merging the body into the stored
 * object.
 */
import { type Call, type Calls } from '#local/http/calls';

type Settings = Record<string, unknown>;

export const settings: Calls = {
  'POST user/saveSettings': ({ me, body }: Call<Settings>) => {
    // Merging keeps the settings that the body doesn't name, so a screen can send just what
    // changed.
    Object.assign(me.settings, body);
    return { ok: true };
  },
  'POST user/saveSettingsForUser/:id': ({ userOf, params, body }: Call<Settings>) => {
    Object.assign(userOf(params['id']).settings, body);
    return { ok: true };
  },
  'POST user/savePromoSettings': ({ me, body }: Call<Settings>) => {
    Object.assign(me.promoSettings, body);
    return { ok: true };
  },
  'POST nav-click': () => ({ ok: true }),
};
