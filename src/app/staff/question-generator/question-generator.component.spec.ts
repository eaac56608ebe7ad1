/*
 * Submits a user id against four kinds of answer from the service and checks the alert. An id that
 * the service doesn't know must be told apart from a request that failed, because staff can
 * correct only the first.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, of, throwError } from 'rxjs';
import { DataService } from '#app/core/net/clients/data.service';
import { SessionHost } from '#app/core/session/session-host';
import { press, textsOf, typeInto, until } from '#testing/signed-in-screen';
import { QuestionGeneratorComponent } from './question-generator.component';

// EMPTY completes without giving an answer. The last two cases expect a translation key, since no
// translations are loaded and the key itself is then shown.
it.each([
  ['an answer without a user', of({ user: null }), 'User id is not valid'],
  ['a refusal', throwError(() => ({ name: 'ERROR', status: 'userNotFound' })), 'User id is not valid'],
  ['a broken service', throwError(() => ({ status: 500, error: { message: 'Down' } })), 'failure.notDone'],
  ['no connection', EMPTY, 'failure.notDone'],
])('tells a wrong id from a failure: %s', async (_, answer, text) => {
  // The service's post returns the prepared answer whatever it is asked.
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [
      provideTranslateService(),
      { provide: SessionHost, useValue: {} },
      { provide: DataService, useValue: { post: () => answer } },
    ],
  });
  document.body.append(TestBed.createComponent(QuestionGeneratorComponent).nativeElement);
  typeInto('input[formcontrolname=userId]', '7');
  await press('button', 'Generate Questions');
  await until(() => expect(textsOf('[role=alert]')).toEqual([text]));
});
