import type { MenuGroup, MenuItem, MenuSection } from '#app/core/state/menus';
import { routeSegments } from '#app/core/state/page-address';

/** Filters of a class list that may end a page address. */
const NavFilter = { All: 'all', Maths: 'maths', Pastoral: 'pastoral', Yeargroups: 'yeargroups' } as const;
type NavFilter = (typeof NavFilter)[keyof typeof NavFilter];

/** Which menu entry a page belongs to, and the menu and group around it. */
interface MenuOwner {
  menu: MenuSection;
  group: MenuGroup;
  item: MenuItem;
}

/** How a navigation click names an entry and its group. */
export interface NavParents {
  l1Key: string;
  l2Key: string;
  service: 'qlvo' | 'cogwick';
}

const filters: readonly string[] = Object.values(NavFilter);

/** The parts of an address that name a page, without role area, query, and the class or year that the page shows. */
export function menuRoute(url: string): string {
  const parts = url.split(/[?#]/)[0].split('/');
  const last = parts.at(-1) ?? '';
  if (!Number.isNaN(Number(last)) || filters.includes(last)) parts.pop();
  else if (parts.at(-2) === NavFilter.Yeargroups) parts.splice(-2);
  return `/${routeSegments(parts.join('/')).join('/')}`;
}

/** The entry with the longest address that the page lies at or below. */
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
