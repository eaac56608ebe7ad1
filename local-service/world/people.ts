/*
 * Adds people to the world, edits them from submitted forms and moves them between classes. A new
 * pupil is first added with defaults and then goes through the same edit as an existing person, so
 * both meet the same checks for taken user names and addresses. Class changes go through one
 * routine, which first takes the person out of the old class of that type.
 */
import { RoleId } from '#app/core/state/codes';
import { defaultAvatar, wornItems } from '#local/avatar/catalogue';
import { Refusal } from '#local/http/calls';
import { birthday } from '#local/world/clock';
import { userByEmail } from '#local/world/find';
import { type Band, type BandType, type PersonTexts, textsOf, type User } from '#local/world/records';
import { type World } from '#local/world/world';

/**
 * A class as a form names it: by its id, by a record that holds the id, or null for no class.
 */
type BandValue = number | string | { id: number } | null;

/** A person as the management screens send it. */
export interface PersonForm extends Partial<PersonTexts> {
  id?: number | string;
  first_name?: string;
  last_name?: string;
  firstName?: string;
  lastName?: string;
  username?: string;
  email?: string;
  password?: string | null;
  pin?: string | number | null;
  gender?: User['gender'] | null;
  dob?: string | null;
  user_yeargroup?: string;
  yeargroup?: string;
  vorlname_override?: string;
  maths_band?: BandValue;
  pastoral_band?: BandValue;
  role?: RoleId;
  settings?: Record<string, unknown>;
}

/** Adds a person. What isn't given gets a plain default. */
export function addUser(world: World, user: Partial<User> & Pick<User, 'orgId' | 'role'>): User {
  // The id comes from the number of records, so with 40 people the next is 5041; it stays unique
  // only while older records remain in the map. The fields of `user` are spread last and so win
  // over the defaults, even over the id.
  const full: User = {
    id: 5001 + world.users.size,
    roles: [user.role],
    firstName: '',
    lastName: '',
    ...textsOf({}, ''),
    username: '',
    email: '',
    password: '',
    pin: '',
    staff: false,
    needsPw: false,
    gender: '',
    dob: '',
    yeargroup: '',
    bandIds: [],
    favouriteBandIds: [],
    coins: 0,
    totalCoins: 0,
    avatar: defaultAvatar,
    items: wornItems(defaultAvatar).map((id) => ({ id, ts: 0, coins: 0 })),
    vorlname: '',
    settings: {},
    promoSettings: {},
    activeTables: [],
    lastseen: world.seconds() - 86_400,
    anonymise: false,
    access: { qlvo: true, cogwick: false },
    games: [],
    skill: null,
    gigForced: false,
    failedSignIns: 0,
    lockedUntil: 0,
    device: '',
    ...user,
  };
  world.users.set(full.id, full);
  return full;
}

/** Puts the fields that were sent into the record; refuses an e-mail address or a user name that is somebody else's. */
export function editPerson(world: World, user: User, form: PersonForm): User {
  const username = form.username?.trim();
  if (username && world.usersOf(user.orgId).some((other) => other !== user && other.username === username)) {
    throw new Refusal(409, { error: 'usernameTaken', message: `The user name ${username} is taken.` });
  }
  const email = form.email?.trim();
  // An unchanged address isn't looked up, because one address may have accounts in several
  // organisations and the lookup could return another of them.
  const holder = email === user.email ? user : userByEmail(world, email);
  if (holder && holder !== user) {
    throw new Refusal(409, { error: 'emailTaken', message: `There is an account for ${email} already.` });
  }
  const changes: Partial<User> = {
    firstName: form.first_name ?? form.firstName,
    lastName: form.last_name ?? form.lastName,
    ...textsOf(form),
    username,
    email,
    password: form.password || undefined,
    pin: form.pin == null ? undefined : String(form.pin),
    gender: form.gender === null ? '' : form.gender,
    dob: form.dob == null ? undefined : birthday(form.dob),
    yeargroup: form.user_yeargroup ?? form.yeargroup,
    vorlname: form.vorlname_override || undefined,
  };
  // Fields that weren't sent are undefined and leave the record as it is, as do an empty password
  // or `vorlname_override`; an empty first name or user name does overwrite. Both checks come
  // earlier, so a refusal changes nothing.
  for (const [key, value] of Object.entries(changes)) if (value !== undefined) Object.assign(user, { [key]: value });
  if (form.settings) Object.assign(user.settings, form.settings);
  if (form.maths_band !== undefined) setBand(world, user, 'maths', form.maths_band);
  if (form.pastoral_band !== undefined) setBand(world, user, 'pastoral', form.pastoral_band);
  return user;
}

/**
 * The record has to exist before it can be edited, so a refusal takes it out again; otherwise a
 * pupil without a name would remain.
 */
export function newPupil(world: World, orgId: number, form: PersonForm): User {
  const user = addUser(world, { orgId, role: RoleId.Student, lastseen: 0 });
  try {
    return editPerson(world, user, form);
  } catch (failure) {
    world.users.delete(user.id);
    throw failure;
  }
}

/** Puts a pupil into a class and takes the pupil out of any other class of the same type. */
export function setBand(world: World, user: User, type: BandType, value: BandValue): void {
  // null becomes 0. Where no class has the id, or the class belongs to another organisation, the
  // pupil is left without a class of this type.
  const id = Number(value && typeof value === 'object' ? value.id : value);
  user.bandIds = user.bandIds.filter((other) => world.bands.get(other)?.type !== type);
  if (world.bands.get(id)?.orgId === user.orgId) user.bandIds.push(id);
}

export function moveToBand(world: World, users: readonly User[], band: Band): void {
  for (const user of users) setBand(world, user, band.type, band.id);
}

/** Moves a pupil up by one year. "Year 12" is the last. */
export function nextYear(user: User): void {
  // "Year 6" becomes "Year 7"; a text without digits gives -1 and stays as it is.
  const year = Number(/\d+/.exec(user.yeargroup)?.[0] ?? -1);
  if (year >= 0) user.yeargroup = `Year ${Math.min(12, year + 1)}`;
}
