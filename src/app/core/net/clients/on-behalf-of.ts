import { HttpContext, HttpContextToken } from '@angular/common/http';

export const ON_BEHALF_OF = new HttpContextToken<number | undefined>(() => undefined);

/** For a request that is one user's own, such as a game: with anybody else's token it fails as 401, unsent. */
export const onBehalfOf = (userId: number | undefined) => new HttpContext().set(ON_BEHALF_OF, userId);
