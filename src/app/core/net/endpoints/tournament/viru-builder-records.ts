/** A figure of how much an event is used. */
export interface ViruUsageStat {
  name: string;
  stat: number | string;
}

export interface ViruOrgStatusRow {
  id: number;
  name: string;
  /** The code of its invitation; anything else when it has none. */
  status: string | number | null;
}

/** A placeholder that the service fills in an invitation. */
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

/** What recalculating an event's scores would write. */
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
