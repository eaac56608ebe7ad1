import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import type { UserBand } from '#app/core/session/account/session-records';
import type { RoleId } from '#app/core/state/codes';
import type { UserSettings } from '#app/core/state/user-settings';

/** A pupil as the management screens read and edit it. Only staff and parents get the password and the PIN. */
export interface PupilRecord {
  id: number;
  first_name?: string;
  last_name?: string;
  username?: string;
  password?: string | null;
  pin?: string | null;
  gender?: 'm' | 'f' | 'n' | '' | null;
  /** "DD-MM-YYYY" as the service sends it; a date after `decoratePupil`. */
  dob?: string | Dayjs | null;
  /** The year group, by its `db_val`. */
  user_yeargroup?: string;
  maths_band?: UserBand | number | null;
  pastoral_band?: UserBand | number | null;
  bands?: UserBand[];
  /** Unix seconds. */
  lastseen?: number | string | null;
  /** Name of the avatar's picture. */
  image?: string;
  vorlname?: string;
  /** A name that staff or parents have given in place of the pupil's own. */
  vorlname_override?: string;
  settings?: Partial<UserSettings>;
  total_coins?: number | string;
  /** Seconds for a question: over the first ten Studio games, and over the last ten; "-" without one. */
  studio_baseline?: number | string | null;
  average_time?: number | string | null;
  /** The best speed ever, in seconds, and when that was, in Unix seconds. Only the detail has it. */
  highest_vorlspeed?: { speed?: number; timestamp?: number } | null;
  role?: RoleId;
  main_organisation_id?: number | string;

  // Nothing reads the following fields yet

  /** When the pupil was last seen, in words. */
  last_login?: string;
  dob_format?: string;
  gender_format?: string;
}

const genders: Record<string, string> = { m: 'Boy', f: 'Girl' };

/** Adds to a pupil's detail the two classes, the birthday as a date, and some facts in words. */
export function decoratePupil(pupil: PupilRecord): PupilRecord {
  const date = typeof pupil.dob === 'string' && pupil.dob ? DateFactory.new(pupil.dob, 'DD-MM-YYYY') : null;
  const dob = date?.isValid() ? date : null;
  const bandOf = (type: string) => pupil.bands?.find((band) => band.band_type === type);
  return {
    ...pupil,
    maths_band: bandOf('maths'),
    pastoral_band: bandOf('pastoral'),
    last_login: pupil.lastseen ? DateFactory.unix(Number(pupil.lastseen)).from(DateFactory.new()) : '-',
    dob,
    dob_format: dob?.format('MMMM Do YYYY') ?? '-',
    gender_format: genders[pupil.gender ?? ''] ?? '-',
  };
}
