import type { Routes } from '@angular/router';

/**
 * The pages of the game modes, below "play" in the game area. The hub offers a game as soon as its page stands here
 * (`playRouteWord` gives its first path segment), so a mode needs no other switch to appear.
 */
export const modeRoutes: Routes = [];
