/**
 * Fetches along with the hub what stands around it, may lie over it or starts behind it, so that nothing is asked for
 * in turn.
 */
const surroundings = () =>
  Promise.allSettled([
    import('#app/shell/chrome/bars/toolbar-student.component'),
    import('#app/shell/chrome/bars/mobile-navbar.component'),
    import('#app/kit/dialogs/message.service'),
    import('#app/game/engine/play.service'),
    // Other code also imports these two late. For that the build makes a small file for each, which is fetched here with
    // the rest.
    import('#app/game/engine/saving/play2.api'),
    import('./hub/data/play2.service'),
  ]);

/** The hub's pages, for the route tables that contain them. */
export const hubPage = {
  frame: () => {
    void surroundings();
    return import('./hub/play2.page').then((module) => module.Play2Page);
  },
  home: () => import('./hub/home/play2-home.page').then((module) => module.Play2HomePage),
  list: () => import('./hub/list/play2-game-list.page').then((module) => module.Play2GameListPage),
  info: () => import('./hub/info/play2-game-info.page').then((module) => module.Play2GameInfoPage),
};
