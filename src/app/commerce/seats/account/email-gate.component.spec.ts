import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { EmailGateComponent, EMAIL_PATTERN } from './email-gate.component';

// At least two parts are needed after the @, so `a@b` fails, and so does `a@b..example` because
// the part between the dots is empty.
it.each([
  ['a@b.example', true],
  ["o'neil+x@mail.b-c.example", true],
  ['a@b', false],
  ['a@-b.example', false],
  ['a@b..example', false],
  ['a b@c.example', false],
])('%s is an e-mail address: %s', (email, valid) => {
  expect(EMAIL_PATTERN.test(email)).toBe(valid);
});

describe('the e-mail gate', () => {
  // Both mocks are shared by the tests, so their calls and prepared answers must be wiped before
  // each one.
  const checkEmail = vi.fn();
  const validated = vi.fn();

  // Builds a fresh gate and returns the steps a test can take on it. The check is replaced and the
  // output subscribed to before any event is sent, so no call or emitted address is missed.
  async function open() {
    TestBed.configureTestingModule({
      providers: [provideRouter([]), provideTranslateService(), { provide: IconService, useValue: {} }],
    });
    const purchase = TestBed.inject(SeatPurchaseService);
    vi.spyOn(purchase, 'checkEmail').mockImplementation(checkEmail);
    const fixture = TestBed.createComponent(EmailGateComponent);
    fixture.componentInstance.emailValidated.subscribe(validated);
    await fixture.whenStable();
    const page: HTMLElement = fixture.nativeElement;
    const box = page.querySelector('input')!;
    return {
      page,
      purchase,
      // Setting `value` alone tells Angular nothing; the `input` event is what makes the component
      // read the box.
      async type(text: string) {
        box.value = text;
        box.dispatchEvent(new Event('input'));
        await fixture.whenStable();
      },
      // Without a `relatedTarget` the focus goes nowhere in particular, which counts as leaving
      // the box and starts the check.
      async leave(relatedTarget?: HTMLElement | null) {
        box.dispatchEvent(new FocusEvent('focusout', { bubbles: true, relatedTarget }));
        await fixture.whenStable();
      },
      async submit() {
        // The event goes straight to the form, so it arrives whatever state the button is in, and
        // the conditions in `onContinue` itself are put to the test.
        page.querySelector('form')!.dispatchEvent(new Event('submit'));
        await fixture.whenStable();
      },
    };
  }

  beforeEach(() => {
    checkEmail.mockReset();
    validated.mockReset();
  });

  it('lets a new address through, after a failed check as well', async () => {
    const gate = await open();
    checkEmail.mockRejectedValueOnce(new Error('no connection'));
    await gate.type(' new@home.example ');
    // The focus moves to the clear button, which belongs to the field, so no check may start yet.
    await gate.leave(gate.page.querySelector<HTMLElement>('[aria-label$=clearEmail]'));
    expect(checkEmail).not.toHaveBeenCalled();
    await gate.submit();
    expect(gate.page.textContent).toContain('emailCheckError');
    expect(validated).not.toHaveBeenCalled();
    // A failed check isn't remembered, so submitting the same address asks again. The address
    // comes out without the blanks that were typed around it.
    checkEmail.mockResolvedValueOnce({ exists: false });
    await gate.submit();
    expect(validated).toHaveBeenCalledExactlyOnceWith('new@home.example');
  });

  it('offers the way to sign in where there is an account, and remembers the answer', async () => {
    const gate = await open();
    checkEmail.mockResolvedValue({ exists: true, orgTypeCode: 's' });
    const logIn = () => gate.page.querySelector<HTMLElement>('[role=alert] button');
    await gate.type('staff@school.example');
    // The focus has to be on the submit button beforehand, because the gate passes it on to the
    // sign-in button only from there.
    gate.page.querySelector<HTMLElement>('[type=submit]')!.focus();
    await gate.leave();
    expect(logIn()).toBe(document.activeElement);
    // One letter less is another address, so the notice about the account has to go.
    await gate.type('staff@school.exampl');
    expect(logIn()).toBeNull();
    await gate.type('staff@school.example');
    // The answer for this address is still held, so the second look at it brings the notice back
    // without a second call.
    await gate.submit();
    expect(checkEmail).toHaveBeenCalledOnce();
    expect(validated).not.toHaveBeenCalled();

    const navigate = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
    // The code `s` from the check decides the path, and `returnTo` is the router's present
    // address, which is `/` as nothing has been navigated to.
    logIn()!.click();
    expect(navigate).toHaveBeenCalledWith(['/auth/school/teacher'], {
      queryParams: { email: 'staff@school.example', returnTo: '/' },
    });
  });
});
