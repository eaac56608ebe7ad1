export interface MaintenanceWindow {
  variant: 'success' | 'info' | 'warning' | 'error';
  /** ISO texts of the first moment and of the end, which no longer belongs to the window. */
  startsAt?: string;
  endsAt?: string;
  /** Each of these lists narrows the audience; one that is missing or empty shuts nobody out. */
  pages?: string[];
  languages?: string[];
  country?: string[];
  label?: string;
  message: string;
  messageHtml?: string;
  linkText?: string;
  linkUrl?: string;
}

export interface MaintenanceBannerDocument {
  active: boolean;
  windows: MaintenanceWindow[];
}

/** Who is looking, where and when. */
export interface Audience {
  now: Date;
  /** The router's address with its query. */
  path: string;
  language: string | null;
  country: string | null;
}

const severity: Record<string, number> = { success: 0, info: 1, warning: 2, error: 3 };
const lists = ['pages', 'languages', 'country'] as const;

/** Reads what it can of the operators' document, and leaves out malformed windows. */
export function readBannerDocument(body: unknown): MaintenanceBannerDocument | null {
  const { active, windows } = (body ?? {}) as Partial<MaintenanceBannerDocument>;
  if (typeof active !== 'boolean' || !Array.isArray(windows)) return null;
  const isWindow = (window: unknown): window is MaintenanceWindow =>
    typeof window === 'object' &&
    window !== null &&
    lists.every((name) => {
      const list = (window as MaintenanceWindow)[name] ?? [];
      return Array.isArray(list) && list.every((entry) => typeof entry === 'string');
    });
  return { active, windows: windows.filter(isWindow) };
}

/** The most severe window that applies. Of equal ones it is the last to begin, then the last in the document. */
export function chooseWindow(
  document: MaintenanceBannerDocument | null,
  { now, path, language, country }: Audience,
): MaintenanceWindow | null {
  if (!document?.active) return null;
  const isPreview = new URLSearchParams(/\?([^#]*)/.exec(path)?.[1]).has('bannerPreview');
  const includes = (list: string[] | undefined, value: string | null) =>
    !list?.length || list.some((entry) => entry.toLowerCase() === value?.toLowerCase());
  const applies = (window: MaintenanceWindow) =>
    (isPreview || isOpen(window, now)) &&
    (!window.pages?.length || window.pages.some((page) => covers(page, path))) &&
    includes(window.languages, language) &&
    includes(window.country, country);

  let best: MaintenanceWindow | null = null;
  for (const window of document.windows.filter(applies)) {
    const rank = best ? (severity[window.variant] ?? 0) - (severity[best.variant] ?? 0) : 1;
    if (rank > 0 || (rank === 0 && start(window) >= start(best))) best = window;
  }
  return best;
}

const start = (window: MaintenanceWindow | null): number =>
  window?.startsAt ? new Date(window.startsAt).getTime() : -Infinity;

/** Whether a window is open now. A date that can't be read opens none. */
function isOpen({ startsAt, endsAt }: MaintenanceWindow, now: Date): boolean {
  const time = (text: string | null) => (text === null ? NaN : new Date(text).getTime());
  return (
    (startsAt === undefined || time(startsAt) <= now.getTime()) &&
    (endsAt === undefined || time(endsAt) > now.getTime())
  );
}

function covers(page: string, path: string): boolean {
  const normal = (address: string) => address.split(/[?#]/)[0].replace(/(.)\/$/, '$1') || '/';
  const entry = normal(page);
  const current = normal(path);
  return current === entry || (entry !== '/' && current.startsWith(`${entry}/`));
}
