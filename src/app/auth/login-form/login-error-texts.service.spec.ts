/*
 * Runs a table of refused sign-ins through LoginErrorTextsService and compares title and reason
 * with the real English LOGIN texts. Before each case the setup builds the providers anew, asks
 * for English and answers the request for the text file from the imported JSON, so no network is
 * needed. The title must match as a whole, the reason only has to contain the given words.
 */
import { Location } from '@angular/common';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { provideTranslations } from '#app/shell/i18n/provide-translations';
import LOGIN from '#texts/LOGIN.json';
import { LoginErrorTextsService, type LoginFailure } from './login-error-texts.service';

const outsideCurfew = (startTime: string, endTime: string): LoginFailure => ({
  error: { error: 'outsideCurfew', errorData: { startTime, endTime } },
});

describe('why a sign-in was refused', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideTranslations()],
    });
    // On the start page, only its own few texts would be there for a while.
    vi.spyOn(TestBed.inject(Location), 'path').mockReturnValue('/auth');
    TestBed.inject(TranslateService).use('en');
    // Only a request that has already been made can be matched, so the language is chosen first.
    // The wrapper puts the texts under LOGIN, where keys such as LOGIN.error.unreachable look for
    // them.
    TestBed.inject(HttpTestingController)
      .match((request) => request.url.endsWith('en.json'))
      .forEach((request) => request.flush({ LOGIN }));
  });

  // In the curfew rows 15:30:00 becomes 3:30PM, noon can't be read and comes back as it is, and an
  // empty time leaves two blanks before "each". The code brandNew has no text, so the general
  // sentence is used; where that is absent too, status 401 leads to LOGIN.connect.failed. Status 0
  // leads to LOGIN.error.unreachable.
  it.each<[string, LoginFailure, string, string]>([
    ['curfew', outsideCurfew('08:05', '15:30:00'), 'QLVO is finished for now', 'between 8:05AM until 3:30PM each'],
    ['unreadable time', outsideCurfew('noon', ''), 'QLVO is finished for now', 'between noon until  each'],
    ['code alone', { error: { error: 'emailOrPasswordStudent' } }, 'Log in error', 'details or PIN do not match'],
    [
      'tries left',
      { error: { error: 'failedAuthLimitApproaching', attemptsRemaining: 1 } },
      'Log in error',
      'You have 1 try remaining',
    ],
    [
      'locked',
      { error: { error: 'lockedStudentAccount', title: 'lockedAccountTitle' } },
      'Too many log in attempts.',
      'locked until tomorrow',
    ],
    [
      'offline',
      { error: { error: true, general: 'LOGIN.error.noInternet' } },
      'Log in error',
      'make sure you have an internet connection',
    ],
    ['new code', { error: { error: 'brandNew', general: 'Ask your teacher' } }, 'Log in error', 'Ask your teacher'],
    ['unknown code', { status: 401, error: { error: 'brandNew' } }, 'Log in error', 'Something went wrong'],
    ['no answer', { status: 0, error: null }, 'Log in error', 'could not reach Quilvo'],
    ['markup', outsideCurfew('<b>', '9:00'), 'QLVO is finished for now', 'between &lt;b&gt; until'],
  ])('%s', async (_case, failure, title, reason) => {
    const texts = TestBed.inject(LoginErrorTextsService);
    expect(await texts.getErrorTitle(failure)).toBe(title);
    expect(await texts.getErrorMessage(failure, 'pin')).toContain(reason);
  });
});
