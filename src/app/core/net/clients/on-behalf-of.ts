import { HttpContext, HttpContextToken } from '@angular/common/http';

export const ON_BEHALF_OF = new HttpContextToken<number | undefined>(() => undefined);

/**
 * Marks a request that belongs to one user, such as a finished game. While another user's token is stored, it isn't
 * sent and fails with status 401.
 */
export const onBehalfOf = (userId: number | undefined) => new HttpContext().set(ON_BEHALF_OF, userId);
