/*
 * Exercises the snack bar, text field, slider and wizard through their rendered DOM, with a fresh
 * component for each test. A shared setup provides the router, translations and a fake icon
 * registry. The timed tests fake only the timer functions they need, so that awaiting the fixture
 * still works; the wizard tests run the real router and compare step and address.
 */
import { Location } from '@angular/common';
import { Component, signal, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl } from '@angular/forms';
import { MatIconRegistry } from '@angular/material/icon';
import { FakeMatIconRegistry } from '@angular/material/icon/testing';
import { By } from '@angular/platform-browser';
import { NavigationEnd, provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { filter, firstValueFrom } from 'rxjs';
import { DvSliderComponent } from './dv-slider.component';
import { DvTextInputComponent } from './inputs/dv-text-input.component';
import { DvSnackbarComponent } from './notices/dv-snackbar.component';
import { DvAdminWizardComponent } from './wizard/dv-admin-wizard.component';
import { DvWizardStepComponent, WizardBackNavigation } from './wizard/dv-wizard-step.component';

/**
 * Sets the inputs between creation and the first wait, so the component's first rendering, and its
 * ngOnInit, already see them.
 */
async function show<T>(type: Type<T>, inputs: Record<string, unknown> = {}) {
  const fixture = TestBed.createComponent(type);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  return fixture;
}

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideTranslateService(),
      { provide: MatIconRegistry, useClass: FakeMatIconRegistry },
    ],
  });
});
// Two tests replace timer functions; this gives the real ones back even when such a test fails
// halfway.
afterEach(() => vi.useRealTimers());

it('a snack bar gives every message its own time', async () => {
  const fixture = await show(DvSnackbarComponent, { message: 'One', visible: false });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const closed = vi.fn();
  fixture.componentInstance.closed.subscribe(closed);
  const set = (visible: boolean) => {
    fixture.componentRef.setInput('visible', visible);
    fixture.detectChanges();
  };
  // A message stays for five seconds from when it is shown.
  for (const times of [1, 2]) {
    // The hidden time before showing must not count: a clock started before set(true) would run
    // out 100 ms into the message, not after five seconds.
    vi.advanceTimersByTime(4900);
    set(true);
    vi.advanceTimersByTime(4900);
    expect(fixture.nativeElement.textContent).toContain('One');
    vi.advanceTimersByTime(200);
    expect(closed).toHaveBeenCalledTimes(times);
    set(false);
  }
});

it('a text field takes out what it may not hold and keeps the caret', async () => {
  const fixture = await show(DvTextInputComponent, { sanitize: true, errorText: 'Taken' });
  const control = new FormControl('');
  fixture.componentInstance.registerOnChange((value) => control.setValue(value));
  const field: HTMLInputElement = fixture.nativeElement.querySelector('input');
  field.value = 'ab;c';
  // The caret stands behind the semicolon. Once that is taken out, the same place in 'abc' is 2,
  // not 3.
  field.setSelectionRange(3, 3);
  field.dispatchEvent(new Event('input'));
  expect([control.value, field.value, field.selectionStart]).toEqual(['abc', 'abc', 2]);
  expect(fixture.nativeElement.querySelector('.mat-form-field-invalid')).not.toBeNull();
});

it('a carousel moves by itself until somebody takes over', async () => {
  @Component({
    imports: [DvSliderComponent],
    template: `<dv-slider [items]="items()" [autoplayDelay]="100">
      <ng-template #slideTemplate><button>Open</button></ng-template>
    </dv-slider>`,
  })
  class Host {
    readonly items = signal([1, 2, 3]);
  }
  // Must come before the host is created, since the slider starts its interval in ngOnInit and a
  // real one would not follow advanceTimersByTime.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const fixture = await show(Host);
  const current = () =>
    [...fixture.nativeElement.querySelectorAll('.slide')].findIndex((slide: Element) => !slide.hasAttribute('inert'));
  const swipe = (distance: number) => {
    const touch = (type: string, x: number) =>
      Object.assign(new Event(type), { touches: [{ clientX: x }], changedTouches: [{ clientX: x }] });
    const slider = fixture.nativeElement.querySelector('dv-slider');
    slider.dispatchEvent(touch('touchstart', 100));
    slider.dispatchEvent(touch('touchend', 100 + distance));
  };
  // Ticks at 100 and 200 ms lead from slide 0 to slide 2.
  vi.advanceTimersByTime(250);
  await fixture.whenStable();
  expect(current()).toBe(2);
  const opener: HTMLElement = fixture.nativeElement.querySelectorAll('.slide button')[2];
  opener.focus();
  vi.advanceTimersByTime(250);
  await fixture.whenStable();
  expect(current()).toBe(2);
  opener.blur();
  // Index 2 is gone from the shorter list, so the slider falls back to its last slide, 1.
  fixture.componentInstance.items.set([1, 2]);
  // Only from 50 pixels on is it a swipe.
  swipe(49);
  await fixture.whenStable();
  expect(current()).toBe(1);
  // A move to the left means forwards in left-to-right text; from the last slide it rewinds to 0.
  swipe(-50);
  vi.advanceTimersByTime(1000);
  await fixture.whenStable();
  expect(current()).toBe(0);
});

it('a wizard asks before entries are lost', async () => {
  @Component({
    imports: [DvAdminWizardComponent, DvWizardStepComponent],
    template: `
      <dv-admin-wizard #wizard title="Seats" backUrl="/" [enableUnsavedChangesAlert]="true" [hasChanges]="true">
        <dv-wizard-step label="Who" icon="group">First</dv-wizard-step>
        <dv-wizard-step label="Where" icon="place">Second</dv-wizard-step>
        <dv-wizard-step label="Pay" icon="credit_card">Third</dv-wizard-step>
      </dv-admin-wizard>
    `,
  })
  class Host {}
  Element.prototype.scrollIntoView = vi.fn();
  const confirm = vi.spyOn(window, 'confirm').mockReturnValue(false);
  const fixture = await show(Host);
  const element: HTMLElement = fixture.nativeElement;
  const wizard: DvAdminWizardComponent = fixture.debugElement.children[0].componentInstance;
  const reset = vi.fn();
  wizard.reset.subscribe(reset);
  const tabs = () => element.querySelectorAll<HTMLElement>('[role=tab]');

  wizard.goToFinalStep();
  await fixture.whenStable();
  expect(element.textContent).toContain('Third');
  expect(TestBed.inject(Router).url).toContain('step=2');

  // Both ways back to the first step ask, and the refusal must leave the step, the address and the
  // reset output untouched.
  tabs()[0].click();
  wizard.restart();
  await fixture.whenStable();
  expect(confirm).toHaveBeenCalledTimes(2);
  expect([wizard.currentStepIndex(), reset.mock.calls.length]).toEqual([2, 0]);
  expect(TestBed.inject(Router).url).toContain('step=2');

  // The refusal is still in force, yet going back to the middle step succeeds; the tab of the
  // later step then leads nowhere.
  tabs()[1].click();
  expect(wizard.currentStepIndex()).toBe(1);
  await fixture.whenStable();
  tabs()[2].click();
  expect(wizard.currentStepIndex()).toBe(1);
  confirm.mockReturnValue(true);
  wizard.restart();
  expect([wizard.currentStepIndex(), reset.mock.calls.length]).toEqual([0, 1]);
});

it.each([
  [WizardBackNavigation.All, 1],
  [WizardBackNavigation.RestartOnly, 2],
  [WizardBackNavigation.None, 2],
])("where steps before are open as '%s', the browser's Back leads from step 2 to step %i", async (policy, step) => {
  @Component({
    imports: [DvAdminWizardComponent, DvWizardStepComponent],
    template: `
      <dv-admin-wizard title="Seats">
        <dv-wizard-step label="Who" icon="group" />
        <dv-wizard-step label="Where" icon="place" />
        <dv-wizard-step label="Pay" icon="credit_card" [allowBackNavigation]="policy" />
      </dv-admin-wizard>
    `,
  })
  class Host {
    /**
     * The right-hand name is the test's parameter; the template can read only the field.
     */
    readonly policy = policy;
  }
  Element.prototype.scrollIntoView = vi.fn();
  const router = TestBed.inject(Router);
  router.resetConfig([{ path: '', component: Host }]);
  // Without this the router does not follow the browser's history, and Back would start no
  // navigation.
  router.setUpLocationChangeListener();
  const page = await RouterTestingHarness.create('/?step=2');
  const wizard: DvAdminWizardComponent = page.fixture.debugElement.query(
    By.directive(DvAdminWizardComponent),
  ).componentInstance;
  // Step and address settle asynchronously, so the pair is polled until both match.
  const isAt = (index: number) =>
    vi.waitFor(() => expect([wizard.currentStepIndex(), router.url]).toEqual([index, `/?step=${index}`]));
  // The address asks for step 2, but the wizard starts at the first and corrects the address.
  await isAt(0);
  for (const index of [1, 2]) {
    wizard.nextStep();
    await isAt(index);
  }
  // Clicks the tab of the step already shown. Had this added a history entry, Back would lead to
  // step=2 again instead of step=1.
  page.routeNativeElement!.querySelectorAll<HTMLElement>('[role=tab]')[2].click();
  const back = firstValueFrom(router.events.pipe(filter((event) => event instanceof NavigationEnd)));
  TestBed.inject(Location).back();
  expect((await back).url).toBe('/?step=1');
  // With All the wizard stays at 1; the other policies send it, and the address, back to 2.
  await isAt(step);
});
