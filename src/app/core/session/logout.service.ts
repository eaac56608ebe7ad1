import { Service } from '@angular/core';

/** Ends the session. */
@Service()
export class LogoutService {
  async logout(_code: number | string, _reason = 'default_logout', _navigate = true, _clear = true): Promise<boolean> {
    throw new Error('not built yet');
  }
}
