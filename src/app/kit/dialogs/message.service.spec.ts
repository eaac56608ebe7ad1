/*
 * Runs the message service with real dialogs, snack bars and router, and replaces only the server
 * client, the icons and the animations. Tests call the service, let the application settle and
 * then look into the overlay container, since dialogs and snack bars are drawn there and not
 * inside a fixture. The mocked `get` and `post` are shared by all tests, so their calls are
 * cleared and the usual answers of `get` are set again before each one.
 */
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatIconRegistry } from '@angular/material/icon';
import { FakeMatIconRegistry } from '@angular/material/icon/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { NestService } from '#app/core/net/clients/nest.service';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { MessageService } from './message.service';

describe('MessageService', () => {
  // With both flags false, a pupil isn't held back from messages.
  const mtc = { mtcMode: false, accessControl: false };
  // The first has a button text but no address, and the second shows whether more than the first
  // is opened.
  const messages = [{ key: 'a', title: 'Hello', imageUrl: '/a.png', actionButtonText: 'Go' }, { key: 'b' }];
  const get = vi.fn();
  const post = vi.fn().mockResolvedValue({});
  let message: MessageService;
  let store: AppStore;

  // Dialogs render after the call that opens them, so tests wait here before they query the
  // overlay.
  const settle = () => TestBed.inject(ApplicationRef).whenStable();
  const overlay = () => document.querySelector<HTMLElement>('.cdk-overlay-container')!;

  beforeEach(() => {
    vi.clearAllMocks();
    // Set again for each test, because some replace it and clearing the calls isn't meant to bring
    // it back. Paths that start with `game` get the settings, others the messages.
    get.mockImplementation((path: string) => Promise.resolve(path.startsWith('game') ? mtc : { messages }));
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        provideTranslateService(),
        { provide: MatIconRegistry, useClass: FakeMatIconRegistry },
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        { provide: NestService, useValue: { get, post, sanitizeUrlSegment: encodeURIComponent } },
      ],
    });
    message = TestBed.inject(MessageService);
    store = TestBed.inject(AppStore);
  });

  it('shows one alert or info at a time, whatever else is open', () => {
    message.confirm({ title: 'Sure?' });
    // The open confirmation doesn't block an alert but counts in the id: one open dialog gives
    // `error-dialog-1`. From then on that prefix blocks both further calls.
    expect(message.alert({ title: 'Not saved' })?.id).toBe('error-dialog-1');
    expect(message.info({ title: 'Another' })).toBeUndefined();
    expect(message.alert({ title: 'Another' })).toBeUndefined();
  });

  it('answers true or false only for the buttons of a confirmation', async () => {
    const ask = async (press: () => void) => {
      const dialog = message.confirm({ title: 'Sure?', message: 'Really?' });
      // Subscribes before the press, so the result can't be missed.
      const answer = firstValueFrom(dialog.afterClosed());
      await settle();
      press();
      return answer;
    };
    const buttons = () => [...overlay().querySelectorAll<HTMLElement>('.actions button')];
    // The second button confirms and the first declines. The close mark below gives an empty
    // string, which is falsy but distinct from false.
    expect(await ask(() => buttons()[1].click())).toBe(true);
    expect(await ask(() => buttons()[0].click())).toBe(false);
    expect(await ask(() => overlay().querySelector<HTMLElement>('.close')!.click())).toBe('');
  });

  it('takes scripts out of messages', async () => {
    message.alert({ title: 'Hello', message: '<b>Aria</b><img src="x" onerror="alert(1)">' });
    await settle();
    expect(overlay().querySelector('.body b')?.textContent).toBe('Aria');
    // The strict false also demands that the image is still there: without it, the expression
    // would be undefined.
    expect(overlay().querySelector('.body img')?.hasAttribute('onerror')).toBe(false);
  });

  it.each(['alert', 'confirm'] as const)('shows a name in a phrase of %s as it was typed', async (kind) => {
    const translate = TestBed.inject(TranslateService);
    translate.setTranslation('en', { title: 'Remove {{name}}', message: '<b>{{name}}</b> leaves' });
    translate.use('en');
    // Markup, an apostrophe and an ampersand in one name. Were the tags parsed, `textContent`
    // would lose them; were the text escaped twice, entities would show up.
    const params = { name: "<i>O'Neil</i> & Co" };
    message[kind]({ title: { key: 'title', params }, message: { key: 'message', params } });
    await settle();
    expect(overlay().querySelector('.title')?.textContent).toBe(`Remove ${params.name}`);
    expect(overlay().querySelector('.body b')?.textContent).toBe(params.name);
  });

  it('gives snack bars the high-contrast theme of the user', async () => {
    store.a11yTheme = true;
    // The theme's class is added only while `a11yTheme` is on, so both are set.
    store.user = { settings: { themeColor: 'yellow-on-black' } } as AppStore['user'];
    const undo = vi.fn();
    message.deleteWithUndo('Aria removed', undo);
    await settle();
    const bar = overlay().querySelector('.snack-delete')!;
    // Allows further classes, as Material puts its own on the same element.
    expect([...bar.classList]).toEqual(expect.arrayContaining(['a11y-theme', 'yellow-on-black']));
    bar.querySelector('button')!.click();
    expect(undo).toHaveBeenCalledOnce();
  });

  it('shows a pupil the first waiting message and takes it off the server once it is closed', async () => {
    store.isStudent = true;
    // The service notes this id before its requests and compares it once the messages have come.
    store.user = { id: 7 } as AppStore['user'];
    await message.checkAndShowPendingMessages();
    await settle();
    expect(overlay().textContent).toContain('Hello');
    expect(overlay().textContent).not.toContain('Go');
    // Opening alone mustn't dismiss the message, or a pupil who hasn't closed it would lose it.
    expect(post).not.toHaveBeenCalled();
    overlay().querySelector<HTMLElement>('.close')!.click();
    // The dismissal follows the dialog's `afterClosed`, which may come after the click returns,
    // hence the wait.
    await vi.waitFor(() => expect(post).toHaveBeenCalledWith('set', 'messages/a/dismiss', {}));
  });

  it.each([
    ['a teacher', false, mtc],
    ['a pupil of the national check', true, { mtcMode: true, accessControl: true }],
  ])('asks for no messages for %s', async (_who, isStudent, settings) => {
    store.isStudent = isStudent;
    get.mockResolvedValue(settings);
    await message.checkAndShowPendingMessages();
    // Checks the path and not the number of calls: a teacher causes no request, but the pupil's
    // settings are fetched before the service stops.
    expect(get).not.toHaveBeenCalledWith('messages/pending');
  });

  it.each([
    ['the next user', () => (store.user = { id: 8 } as AppStore['user'])],
    ['a running game', () => TestBed.inject(Router).navigateByUrl('/school/student/game/play/studio')],
  ])('keeps a message that comes late from %s', async (_whom, happens) => {
    store.isStudent = true;
    store.user = { id: 7 } as AppStore['user'];
    get.mockImplementation(async (path: string) => {
      if (path.startsWith('game')) return mtc;
      // Runs between the request for messages and its answer. Awaiting it lets the navigation
      // finish, so the router already has the game's address when the service checks; the wildcard
      // route accepts that address.
      await happens();
      return { messages };
    });
    await message.checkAndShowPendingMessages();
    expect(TestBed.inject(DialogService).openDialogs).toEqual([]);
  });

  it('lets a sign-in go on when the messages can not be had', async () => {
    store.isStudent = true;
    // Already the first request, for the settings, fails. The service catches that, so the awaited
    // call below resolves and a sign-in isn't held up.
    get.mockRejectedValue(new Error('gone'));
    // Keeps the expected error out of the test output while recording it.
    const log = vi.spyOn(console, 'error').mockReturnValue();
    await message.checkAndShowPendingMessages();
    expect(log).toHaveBeenCalledWith('Failed to load pending messages: gone');
  });
});
