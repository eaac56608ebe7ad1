/*
 * Opens the slideshow for an event in London while the school is in Dubai, moves on to the slide
 * with the dates and compares the texts there. The two dates lie on either side of the change to
 * summer time, so both names of the zone are covered.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { CompetitionLeaderboardsSlideshowComponent } from './competition-leaderboards-slideshow.component';

describe('CompetitionLeaderboardsSlideshowComponent', () => {
  it("labels times with the zone that they are written in, not with the school's", async () => {
    // Months count from 0, so these are 5 March and 1 April. The division turns milliseconds into
    // the seconds that events use.
    const [start, end] = [Date.UTC(2026, 2, 5, 9, 5) / 1000, Date.UTC(2026, 3, 1, 15) / 1000];
    const viru = { start, end, tzLocation: 'Europe/London', styles: {} };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideTranslateService({ lang: 'en' }),
        { provide: MAT_DIALOG_DATA, useValue: { viru } },
        { provide: MatDialogRef, useValue: { _containerInstance: {} } },
      ],
    });
    // A text of its own keeps the expected result independent of the real translations.
    const texts = { viruSlides: { dateAndTime: '{{date}} at {{time}} ({{zone}})' } };
    TestBed.inject(TranslateService).setTranslation('en', texts);
    // With this zone, the first time would read 1.05 pm instead of 9.05 am.
    TestBed.inject(AppStore).org = { tzLocation: 'Asia/Dubai', country: 'United Kingdom' } as never;
    const fixture = TestBed.createComponent(CompetitionLeaderboardsSlideshowComponent);
    const element = fixture.nativeElement as HTMLElement;
    await fixture.whenStable();
    element.querySelector('img.whole')!.dispatchEvent(new Event('load'));
    await fixture.whenStable();
    // The times are on the seventh slide.
    for (let slide = 0; slide < 6; slide++) element.querySelector<HTMLElement>('.controls :last-child')!.click();
    // Six clicks lead from index 0 to 6. The slides that this event lacks come later, so they
    // don't shift it.
    await fixture.whenStable();
    expect([...element.querySelectorAll('.date')].map(({ textContent }) => textContent)).toEqual([
      '5th Mar at 9.05 am (GMT)',
      '1st Apr at 4.00 pm (BST)',
    ]);
  });
});
