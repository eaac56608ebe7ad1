import { Service } from '@angular/core';
import { Subject } from 'rxjs';
import { signalFields } from './signal-fields';

/** Whether somebody is signed in. Assigning `isLoggedIn` alone does not emit on `isLoggedIn$`. */
@Service()
export class AuthStore extends signalFields(() => ({ isLoggedIn: false })) {
  readonly isLoggedIn$ = new Subject<boolean>();

  // No screen asks for what follows yet

  setLoggedIn(isLoggedIn: boolean): void {
    this.isLoggedIn = isLoggedIn;
    this.isLoggedIn$.next(isLoggedIn);
  }
}
