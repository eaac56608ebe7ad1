/*
 * Offers vorlnames and stores the chosen name, personal details and password on the user. Its four
 * keys also occur in request2.ts, where the replies hold a fuller pupil record and refusals use
 * status 422, not 400.
 */
import { type Call, type Calls, Refusal } from '#local/http/calls';
import { randomVorlname, vorlname } from '#local/world/names';
import { Random } from '#local/world/random';

interface Details {
  first_name?: string;
  last_name?: string;
  salutation?: string;
}

/** What new users choose in the set-up wizard. */
export const legacySetup: Calls = {
  'request2/generate_vorlnames': ({ world }) => {
    const random = new Random(world.nextId());
    // Draws exactly six names without comparing them, so the same name may occur twice.
    return { vorlnames: Array.from({ length: 6 }, () => randomVorlname(random)) };
  },
  'request2/save_vorlname': (call: Call<{ userid: number; first_namepart_id: number; last_namepart_id: number }>) => {
    const { userid, first_namepart_id, last_namepart_id } = call.body;
    const name = vorlname(Number(first_namepart_id), Number(last_namepart_id));
    // Comes before the user is looked up, so a refused name changes nothing.
    if (name.includes('undefined')) throw new Refusal(400, { error: 'invalidData' });
    const user = call.userOf(userid);
    user.vorlname = name;
    return { user: { id: user.id, vorlname: user.vorlname, image: user.avatar } };
  },
  'request2/update_details': (call: Call<{ userid: number; details: Details }>) => {
    const user = call.userOf(call.body.userid);
    const { first_name, last_name, salutation } = call.body.details;
    // A field that is missing or null keeps its old value, while an empty text replaces it.
    user.firstName = first_name ?? user.firstName;
    user.lastName = last_name ?? user.lastName;
    user.salutation = salutation ?? user.salutation;
    return { ok: true };
  },
  'request2/update_password': (call: Call<{ userid: number; password: string }>) => {
    if (!call.body.password) throw new Refusal(400, { error: 'noPassword' });
    Object.assign(call.userOf(call.body.userid), { password: call.body.password, needsPw: false });
    return { ok: true };
  },
};
