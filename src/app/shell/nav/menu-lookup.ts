import type { MenuGroup, MenuItem, MenuSection } from '#app/core/state/menus';
import { routeSegments } from '#app/core/state/page-address';

/** Filters of a class list that may end a page address. */
const NavFilter = { All: 'all', Maths: 'maths', Pastoral: 'pastoral', Yeargroups: 'yeargroups' } as const;
type NavFilter = (typeof NavFilter)[keyof typeof NavFilter];

/** The menu entry that a page belongs to, with the menu and the group around it. */
interface MenuOwner {
  menu: MenuSection;
  group: MenuGroup;
  item: MenuItem;
}

/** Names of a menu entry and its group, as the log of navigation clicks has them. */
export interface NavParents {
  l1Key: string;
  l2Key: string;
  service: 'qlvo' | 'cogwick';
}

const filters: readonly string[] = Object.values(NavFilter);

/** The part of an address that names a page: without the role area, the query, and the class or year that it shows. */
export function menuRoute(url: string): string {
  const parts = url.split(/[?#]/)[0].split('/');
  const last = parts.at(-1) ?? '';
  if (!Number.isNaN(Number(last)) || filters.includes(last)) parts.pop();
  else if (parts.at(-2) === NavFilter.Yeargroups) parts.splice(-2);
  return `/${routeSegments(parts.join('/')).join('/')}`;
}

/**
 * The menu entry that a page belongs to: of those at whose address or below it the page lies, the one with the longest.
 */
export function findOwner(menus: readonly MenuSection[], url: string): MenuOwner | null {
  const route = menuRoute(url);
  let owner: MenuOwner | null = null;
  let length = 0;
  for (const menu of menus) {
    for (const group of menu.children) {
      if (!('children' in group)) continue;
      for (const item of group.children) {
        if (item.link.isExternal) continue;
        const own = `/${routeSegments(item.link.url).join('/')}`;
        if (own.length <= length || !(route === own || route.startsWith(`${own}/`))) continue;
        owner = { menu, group, item };
        length = own.length;
      }
    }
  }
  return owner;
}
