/*
 * Runs the real `MainComponent` behind the router, with the services around it replaced by fakes
 * or spied on. `open()` fills the store, stubs what `SetupService` would fetch or save, goes to
 * "/setup" and hands back helpers that act on the page as a user does. Most tests then press their
 * way through a step and check the address where the wizard ends. The fakes at the top are shared
 * by the tests, so their recorded calls are cleared after each one.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { NoticesService } from '#app/core/display/notices.service';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { BandService } from '#app/core/domain/band.service';
import { OrgService } from '#app/core/domain/org.service';
import { UserService } from '#app/core/domain/users/user.service';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import { AuthService } from '#app/core/session/auth.service';
import { setupFinished, type SetupPhase, SetupService, SetupStep } from '#app/core/session/setup.service';
import { AppStore } from '#app/core/state/app.store';
import { MessageService } from '#app/kit/dialogs/message.service';
import { LanguageService } from '#app/shell/i18n/language.service';
import { MainComponent } from './main.component';

describe('the set-up wizard', () => {
  const users = { saveUser: vi.fn(() => of({})) };
  const orgs = { getManagers$: () => of([]), inviteManagers: vi.fn(() => of({})) };
  const bands = {
    saveNewBand: vi.fn(async () => ({ id: 7 })),
    getBands: async () => [],
    getBands$: vi.fn(() => of([])),
  };
  const child = { id: 5, first_name: 'Juno', username: 'juno', password: 'Guitar12' };

  /** @param only the id of a phase that takes the place of the role's own */
  async function open(state: object, { only, saved }: { only?: number; saved?: number } = {}) {
    // Both set-up addresses show the wizard, because it may move to the link of a phase. The
    // catch-all route accepts whatever home the wizard picks, so that the address can be checked
    // without its page.
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'setup', component: MainComponent },
          { path: 'setup/vorlname', component: MainComponent },
          { path: '**', children: [] },
        ]),
        provideHttpClient(),
        provideHttpClientTesting(),
        provideTranslateService(),
        { provide: AuthService, useValue: {} },
        { provide: BandService, useValue: bands },
        { provide: FamilyApi, useValue: { children: async () => [child] } },
        { provide: LanguageService, useValue: {} },
        { provide: MessageService, useValue: { success: vi.fn() } },
        { provide: NoticesService, useValue: { failure: vi.fn() } },
        { provide: OrgService, useValue: orgs },
        { provide: ThemeService, useValue: { getAdminTheme: () => 'purple2-theme' } },
        { provide: UserService, useValue: users },
      ],
    });
    // The state has to be in place before the harness opens the page, since the wizard's
    // constructor already reads it. The merge is shallow: a `user` in `state` replaces `{ id: 1 }`
    // as a whole, which is why tests that pass one repeat the id.
    const store = Object.assign(TestBed.inject(AppStore), { isLoggedIn: true, user: { id: 1 }, org: { id: 2 } }, state);
    const setup = TestBed.inject(SetupService);
    // Has to give a promise, as the wizard calls `catch` on the result.
    const saveStep = vi.spyOn(setup, 'saveStep').mockResolvedValue(null);
    vi.spyOn(setup, 'updatePassword').mockReturnValue(of({}));
    vi.spyOn(setup, 'saveVorlname').mockReturnValue(of({ id: 1 }));
    const name = { vorlname: 'Disco Otter', first_namepart_id: 1, last_namepart_id: 2 };
    vi.spyOn(setup, 'generateVorlnames$').mockReturnValue(of([name]));
    // With a single phase in the list, `nextPhase` finds no successor and ends the set-up. The
    // link is the address that is already open, so `enter` shows the step without navigating.
    if (only) vi.spyOn(setup, 'getPhases').mockReturnValue([{ id: only, link: '/setup', title: '' } as SetupPhase]);
    if (saved) vi.spyOn(setup, 'getCurrentStep').mockReturnValue(of(saved));
    const harness = await RouterTestingHarness.create('/setup');
    const page: HTMLElement = harness.fixture.nativeElement;
    // Tries again until an element with exactly this trimmed text is there, and runs change
    // detection before each look. Inputs have no text content, so the default empty text finds
    // them.
    const find = <T extends Element>(selector: string, text = '') =>
      vi.waitFor(() => {
        TestBed.tick();
        const found = [...page.querySelectorAll<T>(selector)].find((one) => one.textContent.trim() === text);
        if (!found) throw new Error(`No ${selector} "${text}" in: ${page.textContent}`);
        return found;
      });
    return {
      store,
      page,
      button: (text: string) => find<HTMLButtonElement>('button', text),
      // Looks up each button only after the click on the one before, because a click can bring the
      // next button onto the page.
      async press(...texts: string[]) {
        for (const text of texts) (await find<HTMLElement>('button', text)).click();
      },
      // Setting `value` from code fires no event, so the one that the form listens to is sent by
      // hand.
      async type(selector: string, value: string) {
        Object.assign(await find(selector), { value }).dispatchEvent(new Event('input'));
      },
      // `end()` saves before it navigates, so once the address is right the last saved step can be
      // checked without waiting.
      async endsAt(address: string) {
        await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(address));
        expect(saveStep).toHaveBeenLastCalledWith(setupFinished);
      },
    };
  }

  // Forgets the calls but keeps the implementations. Without it, the checks for exactly one call
  // would also count those of earlier tests.
  afterEach(() => vi.clearAllMocks());

  // The last column follows `home()`: a tutor gets the role's own manage page, others without
  // `showAdminInterface` get "/play", and staff who have it get their dashboard.
  it.each([
    ['a teacher', { isManager: true, showAdminInterface: true }, undefined, '/school/teacher/qlvo/dashboard'],
    ['a teacher in the phone app', { isManager: true }, undefined, '/play'],
    ['a tutor who has been through it', { isManager: true, isTutor: true }, setupFinished, '/tutor/tutor/manage'],
    ['a pupil who has been through it', { isStudent: true }, setupFinished, '/play'],
  ])('asks %s, who has a name, for nothing but the password', async (_who, role, saved, home) => {
    const wizard = await open({ ...role, user: { id: 1, vorlname: 'Echo', needsPw: true } }, { saved });
    await wizard.type('[formControlName=password]', 'Élan1234');
    await wizard.type('[formControlName=confirm_password]', 'Élan1234');
    await wizard.press('COMMON.save');
    await wizard.endsAt(home);
    expect(wizard.store.user).toMatchObject({ needsPw: false });
  });

  // 100 is `VORLNAME_ONLY`, for which `findActivePhase` takes `vorlnameOnlyPhase` instead of
  // searching the role's phases. `home()` would send this manager to "/play", so the address
  // expected here shows that the step ends the set-up with one of its own.
  it('asks for the name alone at step 100', async () => {
    const wizard = await open({ isManager: true }, { saved: 100 });
    await wizard.press('Disco Otter', 'setupPage.yes');
    await wizard.endsAt('/school/teacher');
  });

  it.each([
    [undefined, 'Disco Otter'],
    [{ anonymise: true }, 'Hidden'],
  ])('shows the other players the new name, but for whom %j hides', async (qlvo, gameName) => {
    const { store } = await open({ isStudent: true, user: { id: 1, gameName: 'Hidden', qlvo } });
    // Not awaited on purpose of the check below: the store must hold the new name at once, before
    // any answer arrives.
    void TestBed.inject(SetupService).updateNewVorlname({ vorlname: 'Disco Otter', image: 'otter.png' });
    expect(store.user).toMatchObject({ vorlname: 'Disco Otter', image: 'otter.png', gameName });
  });

  it('saves nobody the settings that the user before had on', async () => {
    const { store } = await open({ isStudent: true, user: { id: 1, settings: { lexieFont: true } } });
    // Makes the store's settings differ from those of the user record. What is saved must come
    // from the record, with `hideNumpad` off, while the store keeps its own value.
    store.settings = { ...store.settings, hideNumpad: true };
    const save = vi.spyOn(TestBed.inject(UserApi), 'saveSettings').mockResolvedValue(null);
    await TestBed.inject(SetupService).updateNewVorlname({ vorlname: 'Disco Otter', image: 'otter.png' });
    expect(save.mock.lastCall?.[0]).toMatchObject({ lexieFont: true, hideNumpad: false });
    expect(store.settings.hideNumpad).toBe(true);
  });

  it('ends the tour on the teachers’ pages', async () => {
    // A pupil's `home()` is "/play", so ending on the teachers' pages proves that this step
    // overrides it.
    const wizard = await open({ isStudent: true }, { only: SetupStep.DASHBOARD });
    await wizard.press('setupPage.finish');
    await wizard.endsAt('/school/teacher');
  });

  it('saves only a birthday that exists', async () => {
    const year = new Date().getFullYear() - 8;
    const wizard = await open({ isStudent: true }, { only: SetupStep.DETAILS });
    // The 31 has to be pressed before April, which cuts the days on offer to 30. The chosen 31
    // then outlives its button, and the step must refuse it until another day is picked.
    await wizard.press('setupPage.girl', '31', 'April', String(year));
    expect((await wizard.button('COMMON.next')).disabled).toBe(true);
    await wizard.press('4', 'COMMON.next');
    await wizard.endsAt('/play');
    // The weekday of 4 April changes with the year, so any three letters will do.
    const dob = expect.stringMatching(`^\\w{3} Apr 04 ${year}$`);
    expect(users.saveUser).toHaveBeenCalledExactlyOnceWith({ id: 1, gender: 'f', dob });
  });

  it('invites only the rows with an address', async () => {
    const wizard = await open({ isManager: true }, { only: SetupStep.INVITE });
    // The first row gets a name without an address, the second an address without a name. The list
    // checked below has exactly one entry, so the first row must have been dropped.
    await wizard.type('form > :nth-child(1) mat-form-field:nth-child(2) input', 'Nobody');
    await wizard.type('form > :nth-child(2) mat-form-field:nth-child(4) input', 'a@school.example');
    await wizard.press('setupPage.sendInvites');
    await wizard.endsAt('/play');
    expect(orgs.inviteManagers).toHaveBeenCalledWith([expect.objectContaining({ email: 'a@school.example' })]);
  });

  it('makes the first class once, also when the list of classes fails to load', async () => {
    // Fails one load only; later calls fall back to the empty list.
    bands.getBands$.mockReturnValueOnce(throwError(() => new Error('lost')));
    // 5 is the phase of the first class, and 5.2 its second step, which asks for the name.
    const wizard = await open({ isManager: true }, { only: 5, saved: 5.2 });
    await wizard.type('input', 'Owls');
    await wizard.press('COMMON.continue');
    // Waiting for the notice makes sure that the first attempt is over before the second press.
    await vi.waitFor(() => expect(TestBed.inject(NoticesService).failure).toHaveBeenCalled());
    await wizard.press('COMMON.continue');
    await vi.waitFor(() => expect(TestBed.inject(SetupService).currentStepId).toBe(3));
    // Two presses but one call: the retry must go on with the class already saved instead of
    // making another.
    expect(bands.saveNewBand).toHaveBeenCalledExactlyOnceWith({ favourite: true, name: 'Owls', band_type: 'maths' });
  });

  it('shows a parent the children’s sign-ins', async () => {
    // A family account that is no pupil makes the constructor load the children, here the one from
    // the fake `FamilyApi`, whose password the page has to show.
    const wizard = await open({ isManager: true, isFamily: true }, { only: SetupStep.TIMESTABLES });
    await wizard.button('setupPage.setTables');
    expect(wizard.page.textContent).toContain('Guitar12');
    await wizard.press('COMMON.next');
    await wizard.endsAt('/family/parent/manage');
  });
});
