/** A figure about the use of an event. */
export interface ViruUsageStat {
  name: string;
  stat: number | string;
}

export interface ViruOrgStatusRow {
  id: number;
  name: string;
  /** Code of the school's invitation. Anything else when it wasn't invited. */
  status: string | number | null;
}

/** A placeholder in an invitation, which the service replaces. */
interface ViruEmailCode {
  desc: string;
  subDesc: string;
  code: string;
  eg?: string;
}

export interface ViruEmailSettings {
  /** The default invitations, by the state of the school's subscription. */
  tmpl: Record<'active' | 'expired', { title: string; body: string }>;
  shortcodes: ViruEmailCode[];
}

export interface ViruFileSearchResult {
  name: string;
  url: string;
}

/** What would change if the scores of an event were calculated anew. */
export interface RecalcPreview {
  orgs: {
    org_id: number;
    org_name: string;
    timezone: string;
    bands: {
      band_name: string;
      total: number;
      user_avg: number;
      user_count: number;
      users: { name: string; vorlname: string; score: number; secs_played_today: number }[];
    }[];
  }[];
}
