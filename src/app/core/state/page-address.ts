/** The parts of a page address before its query. */
export const pathSegments = (url: string): string[] => url.split('?')[0].split('/').filter(Boolean);

const roleAreas: Record<string, readonly string[]> = {
  school: ['teacher', 'student'],
  family: ['parent', 'child'],
  tutor: ['tutor', 'tutee'],
};

/** Leaves out the part that names the role area: ["school", "student", "play"] gives ["play"]. */
function stripRolePrefix(segments: readonly string[]): string[] {
  const [area, role] = segments;
  if (Object.hasOwn(roleAreas, area ?? '') && roleAreas[area].includes(role)) return segments.slice(2);
  return segments.slice(area === 'admin' || area === 'public' ? 1 : 0);
}

export const routeSegments = (url: string): string[] => stripRolePrefix(pathSegments(url));

/** Whether games are played at this address, those of the national check too. */
export const isPlayAddress = (url: string): boolean => /\/(game|mtc)\/play\//.test(url);

/** How a navigation click names the product of a menu. */
export function menuServiceLabel(slug: string | undefined): 'cogwick' | 'account' | 'qlvo' {
  if (slug === 'cogwick') return 'cogwick';
  return slug === 'dv' ? 'account' : 'qlvo';
}
