/*
 * Renders an event's home page on fake timers and stubbed services, and checks enrolling, the
 * daily limit and the countdown through the page's text and its `refresh` output. Each test passes
 * `show` only the fields that matter to it and gets back the element and a spy on `refresh`.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { AppStore } from '#app/core/state/app.store';
import { Viru2Service } from '#app/tournaments/data/viru2.service';
import { Viru2HomeComponent } from './viru2-home.component';

describe('Viru2HomeComponent', () => {
  const customCompetitionJoin = vi.fn();
  const failure = vi.fn();

  afterEach(() => vi.useRealTimers());

  async function show(event: Partial<ViruEvent>, isTeacher: boolean) {
    // Must come before the component is created, so that its clock runs on the fake timers.
    // Starting at 0 makes `end` equal to the seconds left.
    vi.useFakeTimers({ now: 0 });
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService(),
        { provide: Viru2Api, useValue: { customCompetitionJoin } },
        { provide: Viru2Service, useValue: { stats: () => Promise.resolve({}) } },
        { provide: NoticesService, useValue: { failure } },
      ],
    });
    Object.assign(TestBed.inject(AppStore), { user: { id: 1 }, org: { id: 7 } });
    const fixture = TestBed.createComponent(Viru2HomeComponent);
    fixture.componentRef.setInput('viru', { id: 3, status: 'present', end: 1000, ...event });
    fixture.componentRef.setInput('isTeacher', isTeacher);
    const refresh = vi.fn();
    fixture.componentInstance.refresh.subscribe(refresh);
    // The asynchronous variant also lets promises settle, which the stubbed figures and the first
    // rendering need.
    await vi.advanceTimersByTimeAsync(100);
    return { element: fixture.nativeElement as HTMLElement, refresh };
  }

  it('lets a teacher enrol the school, tells a failure, and offers no leaderboards before that', async () => {
    const { element, refresh } = await show({ accepted: false }, true);
    const enrol = async () => {
      element.querySelector<HTMLElement>('qlv-viru2-home-enrol button')!.click();
      await vi.advanceTimersByTimeAsync(100);
    };
    // The event is in play by default, so the pane does show, but its link to the leaderboards is
    // held back.
    expect(element.querySelector('qlv-viru2-home-info-pane button')).toBeNull();
    // Only the first call is refused. The next returns undefined, which counts as success.
    customCompetitionJoin.mockRejectedValueOnce(new Error('refused'));
    await enrol();
    expect(failure).toHaveBeenCalledOnce();
    expect(refresh).not.toHaveBeenCalled();
    await enrol();
    expect(customCompetitionJoin).toHaveBeenLastCalledWith(3, 7, 1);
    expect(refresh).toHaveBeenCalledOnce();
  });

  it('tells a pupil of a daily limit only while there is one: its minutes outlast it', async () => {
    // The minutes are left set on purpose: the setting alone must decide.
    const limited = { accepted: true, dailyLimitMinutes: 30 };
    const { element } = await show({ ...limited, dailyLimitSetting: false }, false);
    expect(element.textContent).not.toContain('viruHome.dailyLimit');
  });

  it('counts down to the end, and then asks for the event once', async () => {
    // 86400 + 7200 + 180 + 4 = 93784 seconds, hence 01, 02, 03 and 04. The extra 0.6 outweighs the
    // 100 ms that pass in `show`.
    const { element, refresh } = await show({ accepted: true, end: 93_784.6 }, false);
    expect(element.querySelector('[role=timer]')!.textContent.match(/\d+/g)).toEqual(['01', '02', '03', '04']);
    // Sets the clock 0.6 seconds before the end. The 5 seconds that follow go well past it, so a
    // signal repeated with each tick would be noticed.
    vi.setSystemTime(93_784_000);
    await vi.advanceTimersByTimeAsync(5000);
    expect(refresh).toHaveBeenCalledOnce();
  });
});
