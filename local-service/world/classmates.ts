import { RoleId } from '#app/core/state/codes';
import { avatarName } from '#local/avatar/catalogue';
import { type Call, Refusal } from '#local/http/calls';
import { bandWithPupils } from '#local/world/classes';
import { type Band, type Org, type User } from '#local/world/records';
import { bandRecord, classmateRecord, hiddenName } from '#local/world/summary';

const emptyStage = avatarName([76]);

/**
 * How much pupils see of each other's names. The school has two older settings for this, of which the more private one
 * counts.
 */
export function nameFormatOf({ chart_settings: settings }: Org): 'vorl' | 'initial' | 'both' {
  const { nameDisplayFormat: format, chartShowNames, gameNameFormat } = settings;
  const formats = format ? [format] : [chartShowNames, gameNameFormat];
  if (formats.every((one) => one === 'both')) return 'both';
  return formats.every((one) => one === 'both' || one === 'initial') ? 'initial' : 'vorl';
}

/** Finds a class that the caller may look at. Pupils may look only at their own. */
function visibleBand({ me, bandOf }: Call, id: number | string): Band {
  const band = bandOf(id);
  if (me.role === RoleId.Student && !me.bandIds.includes(band.id)) throw new Refusal(403, { error: 'notAllowed' });
  return band;
}

/** A member's names and picture as the caller may see them. Pupils never get a whole last name. */
export function appearance({ me, world }: Call, user: User) {
  const byPupil = me.role === RoleId.Student;
  if (byPupil && user.anonymise) {
    const name = user === me ? `(Me) ${hiddenName}` : hiddenName;
    return { first_name: '', last_name: '', name, vorlname: name, image: emptyStage };
  }
  const { vorlname, avatar: image, firstName } = user;
  if (byPupil && nameFormatOf(world.orgs.get(user.orgId)!) === 'vorl') {
    return { first_name: '', last_name: '', name: vorlname, vorlname, image };
  }
  const initial = user.lastName.charAt(0).toUpperCase();
  return { first_name: firstName, last_name: initial, name: `${firstName} ${initial}`, vorlname, image };
}

/** A class with its pupils: their whole rows for adults, no more than their names for a member. */
export function classWithMembers(call: Call, id: number | string) {
  const { world, me } = call;
  const band = visibleBand(call, id);
  if (me.role !== RoleId.Student) return bandWithPupils(world, band, me);
  const users = world.pupilsOf(band).map((user) => ({ id: user.id, ...appearance(call, user) }));
  return { ...bandRecord(world, band), users };
}

/** The figures for a class's gallery and ranking. */
export function classFigures(call: Call, id: number | string) {
  const { world } = call;
  const band = visibleBand(call, id);
  const org = world.orgs.get(band.orgId)!;
  const users = world.pupilsOf(band).map((user) => {
    const { name, vorlname, image } = appearance(call, user);
    const { average_time, coins, total_coins } = classmateRecord(user);
    // The status is left empty: only staff can give one by hand, and the client works the others out from the speed.
    return { id: user.id, name, vorlname, image, average_time, coins, total_coins, vorl_status: null };
  });
  const showChart = org.chart_settings['showChart'] === 'no' ? 'no' : band.showChart;
  return { ...bandRecord(world, band), showChart, nameFormat: nameFormatOf(org), users };
}
