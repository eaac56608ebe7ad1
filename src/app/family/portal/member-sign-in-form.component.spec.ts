/*
 * Checks which text the sign-in form gives for three kinds of refusal. The sign-in service is a
 * stub that resolves with the refusal, so the typed digits run through the form's own submission
 * and its own choice of text.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { MemberSignInService } from '#app/family/data/member-sign-in.service';
import { MemberSignInFormComponent } from './member-sign-in-form.component';

describe('a child at the portal, without a connection', () => {
  it.each([
    [{ password: true }, 'familyPortal.wrongPin'],
    [{ general: { status: 0 } }, 'familyPortal.login'],
    [{ error: 'outside_curfew', errorData: { startTime: '08:00' } }, 'From 08:00'],
  ])('is told why %j keeps them out', async (refusal, text) => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService({ lang: 'en' }),
        { provide: MemberSignInService, useValue: { signIn: async () => refusal } },
      ],
    });
    // Only this text is translated. The other two cases expect the bare key, which is what the
    // translate service gives for a missing text.
    TestBed.inject(TranslateService).setTranslation('en', {
      LOGIN: { error: { outsideCurfew: 'From {{startTime}}' } },
    });
    const { componentRef, componentInstance: form } = TestBed.createComponent(MemberSignInFormComponent);
    componentRef.setInput('member', { id: 5, username: 'juno' });
    // The fourth digit submits by itself. Awaiting it makes sure that the error is set before it
    // is read.
    for (const digit of [1, 2, 3, 4]) await form['addDigit'](digit);
    expect(form['error']()).toBe(text);
  });
});
