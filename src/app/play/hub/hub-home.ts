import type { AppStore } from '#app/core/state/app.store';
import { rolePrefix } from '#app/shell/routes/role-prefix';

/** Address of the hub's first page in the user's area. */
export const hubHome = (store: AppStore): string => `${rolePrefix(store)}/game/home`;
