/** The hub's pages, for the tables that mount them. */
export const hubPage = {
  frame: () => import('./hub/play2.page').then((module) => module.Play2Page),
  home: () => import('./hub/home/play2-home.page').then((module) => module.Play2HomePage),
  list: () => import('./hub/list/play2-game-list.page').then((module) => module.Play2GameListPage),
  info: () => import('./hub/info/play2-game-info.page').then((module) => module.Play2GameInfoPage),
};
