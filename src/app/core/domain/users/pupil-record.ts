import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import type { UserBand } from '#app/core/session/account/session-records';

/** A pupil as the management screens read and edit it. Password and PIN are there for staff and parents. */
export interface PupilRecord {
  id: number;
  first_name?: string;
  last_name?: string;
  username?: string;
  password?: string | null;
  pin?: string | null;
  gender?: 'm' | 'f' | 'n' | '' | null;
  /** "DD-MM-YYYY" on the wire, a date once decorated. */
  dob?: string | Dayjs | null;
  /** `db_val` of a year group. */
  user_yeargroup?: string;
  maths_band?: UserBand | number | null;
  pastoral_band?: UserBand | number | null;
  bands?: UserBand[];
  /** Unix seconds. */
  lastseen?: number | string | null;
  vorlname_override?: string;
  role?: number;
  main_organisation_id?: number | string;
  /** As the detail shows them. */
  last_login?: string;
  dob_format?: string;
  gender_format?: string;
  [further: string]: unknown;
}

const genders: Record<string, string> = { m: 'Boy', f: 'Girl' };

/** A pupil's detail with the fields that the screens show. */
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
