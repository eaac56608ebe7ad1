/*
 * Checks that Angular can create the root component without extra providers.
 */
import { TestBed } from '@angular/core/testing';
import { AppComponent } from '#app/app.component';
it('starts', () => {
  expect(TestBed.createComponent(AppComponent)).toBeTruthy();
});
