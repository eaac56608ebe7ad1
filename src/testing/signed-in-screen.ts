/*
 * Lets a test work a real screen as a signed-in teacher, against a service that the test has
 * started. signInTeacher comes first: it sets up the test module, logs in over HTTP and fills the
 * store. After that, press and until draw the screen again and again until something holds, while
 * typeInto draws once and acts at once. The helpers find elements through the page's document, so
 * they share whatever stands in it.
 */
import type { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { NestService } from '#app/core/net/clients/nest.service';
import type { LoginSummary } from '#app/core/session/account/session-records';
import { SessionHost } from '#app/core/session/session-host';
import { AppStore } from '#app/core/state/app.store';
import { IconService } from '#app/kit/dv/icons/icon.service';
import type { Service } from '#local/service';
import { provideCallsTo } from './local-service-client';

/** Prepares a test of a screen that the demo teacher uses, and says yes to every question. Texts show as their keys. */
export async function signInTeacher(service: Service, providers: Provider[] = []): Promise<void> {
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [
      provideCallsTo(service),
      provideRouter([]),
      provideTranslateService(),
      { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
      { provide: SessionHost, useValue: {} },
      { provide: IconService, useValue: {} },
      { provide: NoticesService, useValue: { success: vi.fn(), failure: vi.fn() } },
      { provide: ConfirmationService, useValue: { ask: async () => true } },
      providers,
    ],
  });
  const { jwt, user, org } = await TestBed.inject(NestService).post<LoginSummary>(
    'once',
    'auth3/email',
    { email: 'teacher@larkhill.example', password: 'Teacher1' },
    { includeSummary: true },
  );
  // Follows the login, which supplies the token, and is awaited so that the token is stored before
  // the test goes on.
  await TestBed.inject(JwtService).saveJwt(jwt!);
  // Two of the demo teacher's classes.
  const bands = [
    { id: 1001, name: 'Robins Maths', band_type: 'maths' },
    { id: 1005, name: 'Kites Maths', band_type: 'maths' },
  ];
  // Sets only these fields of the store; the rest keeps its initial state.
  Object.assign(TestBed.inject(AppStore), { user: { id: user.id }, org: { id: org.id }, bands });
}

/** Looks in the whole document, since dialogs stand outside the screen's element. */
export const elements = (selector: string): HTMLElement[] => [...document.querySelectorAll<HTMLElement>(selector)];

export const textsOf = (selector: string): string[] => elements(selector).map((one) => one.textContent.trim());

/** Draws the screen until the expectation holds. */
export const until = <T>(expectation: () => T): Promise<T> =>
  vi.waitFor(
    () => {
      // Each try draws first, so the expectation sees the effect of data that has come in since
      // the last one.
      TestBed.tick();
      // Only a throw, or a rejected promise, leads to another try. An expectation that returns
      // false counts as met.
      return expectation();
    },
    { timeout: 15_000 },
  );

/** Presses the first of these elements that holds the text, once there is one. */
export const press = (selector: string, text = ''): Promise<void> =>
  until(() => {
    // Matches part of the text, in the same case: "Save" also finds "Save all". The default text
    // is found in any element, so the first one is taken.
    const element = elements(selector).find(({ textContent }) => textContent.includes(text));
    // The throw makes until try again, so a disabled button is waited for. A later match is not
    // tried in its place.
    if (!element || element.matches(':disabled')) throw new Error(`No ${selector} with "${text}" to press`);
    // Comes after the checks, so failed tries press nothing.
    element.click();
  });

/**
 * Does not wait: the field must appear with a single drawing, or Object.assign throws on
 * undefined.
 */
export function typeInto(selector: string, text: string): void {
  TestBed.tick();
  // Object.assign returns the element, which then sends the event itself, since setting a value by
  // script sends none.
  Object.assign(elements(selector)[0], { value: text }).dispatchEvent(new Event('input'));
}
