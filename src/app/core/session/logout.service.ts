import { Service } from '@angular/core';

/** "multidevice" stands where another device has taken the session over. */
export type LogoutCode = number | 'multidevice';

/** Ends sessions: every logout of the client comes through here. */
@Service()
export class LogoutService {
  /**
   * @param code 15 leads to the sign-in page, every other to the goodbye page
   * @param navigate stay on the page without it
   * @param clear keeps the session's data without it
   */
  logout(_code: LogoutCode, _reason = 'default_logout', _navigate = true, _clear = true): Promise<boolean> {
    throw new Error('not built yet');
  }
  clearSession(): Promise<void> {
    throw new Error('not built yet');
  }
  showCurfewMessage(): void {
    throw new Error('not built yet');
  }
  init(): void {
    throw new Error('not built yet');
  }
  checkInactiveUser(_isSchool: boolean): Promise<boolean> {
    throw new Error('not built yet');
  }
  asyncLogouts(): Promise<void> {
    throw new Error('not built yet');
  }
  reset(): Promise<void> {
    throw new Error('not built yet');
  }
  resetV2(): Promise<void> {
    throw new Error('not built yet');
  }
}
