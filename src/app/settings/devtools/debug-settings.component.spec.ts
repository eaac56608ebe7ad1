/*
 * Checks which label the card shows after the CDK clipboard has succeeded or failed at copying the
 * logs.
 */
import { Clipboard } from '@angular/cdk/clipboard';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import { DebugSettingsComponent } from './debug-settings.component';

describe('the card of the live updates', () => {
  it.each([
    [true, 'Copied!'],
    [false, 'Copy Logs'],
  ])('without a clipboard, where the older way gives %s, reads "%s"', async (copies, label) => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService(),
        { provide: Clipboard, useValue: { copy: () => copies } },
        { provide: NoticesService, useValue: { failure: vi.fn() } },
      ],
    });
    const card = TestBed.createComponent(DebugSettingsComponent);
    // The brackets reach a protected member. The wait is needed because the label changes only
    // once the copy has ended, and it is read before the 1500 ms are over after which it changes
    // back.
    await card.componentInstance['copyLogs']();
    card.detectChanges();
    expect(card.nativeElement.textContent).toContain(label);
  });
});
